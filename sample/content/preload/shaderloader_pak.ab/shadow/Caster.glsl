// The replacement shader of the shadow camera: draws everything dark on a white background. Solid and cut-out objects
// cast a shadow, transparent ones don't. With ENABLE_HIGHTCLIP, a model that vanishes from the ground up loses its shadow.
#pragma shader Shadow/Caster
#pragma tag RenderType Opaque
#pragma global color _ShadowColor 0.55 0.55 0.6 1
#pragma property texture _MainTex
#pragma property float _Cutoff 0.5
#pragma property texture _ClipHeightTex white exact
#pragma property float _ClipHeight 0
#pragma keywords ENABLE_HIGHTCLIP
#pragma cull off
#pragma vertex standard
#pragma fragment
void main() {
#ifdef ENABLE_HIGHTCLIP
    if (HeightLeft(vWorld, texture(_ClipHeightTex, vUv * 3.0).r, _ClipHeight) < 0.0) discard;
#endif
    fragColor = _ShadowColor;
}

#pragma subshader
#pragma tag RenderType TransparentCutout
#pragma cull off
#pragma vertex standard
#pragma fragment
void main() {
    if (texture(_MainTex, vUv).a < _Cutoff) discard;
    fragColor = _ShadowColor;
}
