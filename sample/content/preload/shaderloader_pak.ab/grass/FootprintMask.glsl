// Fades out the force map towards its edges, where the grass stands upright again.
#pragma shader Grass/FootprintMask
#pragma tag RenderType Transparent
#pragma queue transparent
#pragma property float _Scale 10
#pragma property color _Color 0.5 0.5 0 1
#pragma cull off
#pragma ztest off
#pragma zwrite off
#pragma blend alpha

varying vec2 vUv;
#pragma vertex
void main() {
    vUv = aUv;
    gl_Position = _ViewProjection * WorldPosition(aPosition * vec3(_Scale * 0.5, 1, _Scale * 0.5));
}
#pragma fragment
void main() { fragColor = vec4(_Color.rgb, smoothstep(0.45, 0.6, length(vUv * 2.0 - 1.0))); }
