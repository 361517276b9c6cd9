// A soft round shadow, drawn by a camera that looks down on all such shadows. Scene/Lit must not darken the roofs above a
// creature, so the image also contains the height of its waist: red is 1 - strength, and green is larger than red by the
// strength times the waist's depth below the camera.
#pragma shader Shadow/Blob
#pragma tag RenderType Transparent
#pragma queue transparent
#pragma global matrix _ShadowNodeTex_Projector
#pragma cull off
#pragma ztest off
#pragma zwrite off
#pragma blend alpha

#pragma vertex standard
#pragma fragment
void main() {
    // Large creatures have a higher waist. Otherwise it would be below the ground beside them on a hill.
    float radius = 0.5 * fwidth(vWorld.x) / fwidth(vUv.x);
    float depth = (_ShadowNodeTex_Projector * vec4(vWorld + vec3(0, 1.2 * radius, 0), 1)).z;
    // The image has few shades. With the square root, they are sufficient for the depth at the faint edge.
    float strength = sqrt(1.0 - smoothstep(0.3, 1.0, length(vUv * 2.0 - 1.0)));
    fragColor = vec4(0, depth, 0, strength);
}
