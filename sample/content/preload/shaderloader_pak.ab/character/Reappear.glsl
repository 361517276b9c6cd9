// A body that takes shape again behind a glowing edge: there where the noise is below _DissolvePercent. For
// _DissolveSpeed seconds from _StartTime on it comes by itself.
#pragma shader Custom/Character/CH_Reappear
#pragma tag RenderType Opaque
#pragma property texture _MainTex
#pragma property texture _NoiseTex gray
#pragma property color _Color
#pragma property color _EdgeColor
#pragma property float _EdgeWidth 0.2
#pragma property float _DissolvePercent 0
#pragma property float _StartTime 0
#pragma property float _DissolveSpeed 0
#pragma holes
#pragma cull off

#pragma vertex standard
#pragma fragment
void main() {
    float passed = _Time.x - _StartTime;
    float shown = passed < _DissolveSpeed ? max(passed, 0.0) / _DissolveSpeed : _DissolvePercent;
    // The edge runs ahead, so that nothing of it is left at the end.
    float there = shown * (1.0 + _EdgeWidth) - texture(_NoiseTex, (vWorld.xz + vWorld.y) * 0.7).r;
    if (there <= 0.0) discard;
    vec3 color = (texture(_MainTex, vUv) * _Color * vColor).rgb * Lit(normalize(vNormal), vWorld);
    fragColor = vec4(Fogged(mix(_EdgeColor.rgb, color, clamp(there / max(_EdgeWidth, 1e-4), 0.0, 1.0)), vWorld), 1);
}
