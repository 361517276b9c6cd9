// The projected shadows on the ground. Drawn over the ground's own material, which it darkens.
#pragma shader Shadow/Receiver
#pragma tag RenderType ShadowReceiver
#pragma queue 2510
#pragma property texture _ShadowTex
#pragma global matrix _ShadowTex_Projector
#pragma zwrite off
#pragma blend multiply
#pragma offset -1

#pragma vertex standard
#pragma fragment
void main() {
    vec3 place = (_ShadowTex_Projector * vec4(vWorld, 1)).xyz;
    vec2 edge = min(place.xy, 1.0 - place.xy);
    float inside = place == clamp(place, 0.0, 1.0) ? smoothstep(0.0, 0.04, min(edge.x, edge.y)) : 0.0;
    fragColor = vec4(mix(vec3(1), texture(_ShadowTex, place.xy).rgb, inside * (1.0 - FogAmount(vWorld))), 1);
}
