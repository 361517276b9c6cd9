// A footprint in the force map: the direction in which the grass leans, and how far.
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
