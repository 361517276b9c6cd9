// A soft round shadow, drawn by a camera that looks down on all such shadows.
#pragma shader Shadow/Blob
#pragma tag RenderType Transparent
#pragma queue transparent
#pragma property color _Color 0.5 0.5 0.55 1
#pragma cull off
#pragma ztest off
#pragma zwrite off
#pragma blend multiply

#pragma vertex standard
#pragma fragment
void main() { fragColor = vec4(mix(_Color.rgb, vec3(1), smoothstep(0.3, 1.0, length(vUv * 2.0 - 1.0))), 1); }
