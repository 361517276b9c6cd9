// A model that burns away: it has gone where the noise is below _DissolvePercent, and glows where the noise is just
// above. The noise is sampled by world position, so that it doesn't depend on the model's texture coordinates.
#pragma shader Custom/Character/CH_Dissolve
#pragma tag RenderType Opaque
#pragma property texture _MainTex
#pragma property texture _NoiseTex gray exact
#pragma property color _Color
#pragma property float _Cutoff 0.5
#pragma property color _EdgeColor 1 0.45 0.1 1
#pragma property float _EdgeWidth 0.08
#pragma property float _DissolvePercent 0
#pragma keywords _CUTOUT
#pragma holes
#pragma cull off

#pragma vertex standard
#pragma fragment
void main() {
    vec3 normal = SeenNormal(vNormal, vWorld);
#ifdef _CUTOUT
    if ((texture(_MainTex, vUv) * _Color * vColor).a < _Cutoff) discard;
#endif
    float left = texture(_NoiseTex, (vWorld.xz + vWorld.y) * 0.7).r - _DissolvePercent;
    if (left < 0.0) discard;
    vec3 color = (texture(_MainTex, vUv) * _Color * vColor).rgb * Lit(normal, vWorld);
    float glow = _DissolvePercent > 0.0 ? 1.0 - clamp(left / max(_EdgeWidth, 1e-4), 0.0, 1.0) : 0.0;
    fragColor = vec4(Fogged(mix(color, _EdgeColor.rgb, glow), vWorld), 1);
}
