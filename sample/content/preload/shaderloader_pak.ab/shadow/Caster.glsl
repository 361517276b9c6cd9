// The replacement shader of the shadow camera: draws everything dark on a white background. Solid and cut-out objects
// cast a shadow, transparent ones don't.
#pragma shader Shadow/Caster
#pragma tag RenderType Opaque
#pragma global color _ShadowColor 0.55 0.55 0.6 1
#pragma property texture _MainTex
#pragma property float _Cutoff 0.5
#pragma cull off
#pragma vertex standard
#pragma fragment
void main() { fragColor = _ShadowColor; }

#pragma subshader
#pragma tag RenderType TransparentCutout
#pragma cull off
#pragma vertex standard
#pragma fragment
void main() {
    if (texture(_MainTex, vUv).a < _Cutoff) discard;
    fragColor = _ShadowColor;
}
