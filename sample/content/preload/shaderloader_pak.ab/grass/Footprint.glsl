// A foot in the force map: which way the grass leans there, and how much.
#pragma shader Grass/Footprint
#pragma tag RenderType Transparent
#pragma queue transparent
#pragma cull off
#pragma ztest off
#pragma zwrite off
#pragma blend alpha

#pragma vertex standard
#pragma fragment
void main() {
    vec2 way = vUv * 2.0 - 1.0;
    float force = 1.0 - smoothstep(0.25, 1.0, length(way));
    fragColor = vec4(normalize(way + 1e-4) * 0.5 + 0.5, 1, force);
}
