// Paints everything dark for the shadow camera, which has a white background. A replacement shader: solid and cut-out
// things cast a shadow, what one sees through doesn't.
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
