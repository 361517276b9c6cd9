// A model that appears behind a glowing edge: it is visible where the noise is below _DissolvePercent. For
// _DissolveSpeed seconds after _StartTime, it appears by itself. Models keep this shader afterwards, so it also
// supports the glow after a hit.
#pragma shader Custom/Character/CH_Reappear
#pragma tag RenderType Opaque
#pragma property texture _MainTex
#pragma property texture _NoiseTex gray exact
#pragma property color _Color
#pragma property float _Cutoff 0.5
#pragma property color _EdgeColor
#pragma property float _EdgeWidth 0.2
#pragma property float _DissolvePercent 0
#pragma property float _StartTime 0
#pragma property float _DissolveSpeed 0
#pragma property float _Flash 0
#pragma property color _FlashColor 1 0.85 0.6 0.45
#pragma keywords _CUTOUT _FLASH_MODE_ON
#pragma holes
#pragma cull off

#pragma vertex standard
#pragma fragment
void main() {
    vec3 normal = SeenNormal(vNormal, vWorld);
#ifdef _CUTOUT
    if ((texture(_MainTex, vUv) * _Color * vColor).a < _Cutoff) discard;
#endif
    float passed = _Time.x - _StartTime;  // negative if it began before the last change of the scene
    float shown = passed >= 0.0 && passed < _DissolveSpeed ? passed / _DissolveSpeed : _DissolvePercent;
    // The edge moves on until it has left the model, so that no glow remains at the end.
    float there = shown * (1.0 + _EdgeWidth) - texture(_NoiseTex, (vWorld.xz + vWorld.y) * 0.7).r;
    if (there <= 0.0) discard;
    vec3 color = (texture(_MainTex, vUv) * _Color * vColor).rgb * Lit(normal, vWorld);
#ifdef _FLASH_MODE_ON
    color = mix(color, _FlashColor.rgb, _FlashColor.a * clamp(_Flash, 0.0, 1.0));
#endif
    fragColor = vec4(Fogged(mix(_EdgeColor.rgb, color, clamp(there / max(_EdgeWidth, 1e-4), 0.0, 1.0)), vWorld), 1);
}
