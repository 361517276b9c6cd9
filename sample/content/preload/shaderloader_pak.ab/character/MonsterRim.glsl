// A model with a glowing rim, whose strength is _Flash.
#pragma shader Custom/Character/CH_MonsterRim
#pragma tag RenderType Opaque
#pragma property texture _MainTex
#pragma property color _Color
#pragma property float _Cutoff 0.5
#pragma property float _Cull 2
#pragma property color _RimColor 1 0.8 0.5 1
#pragma property float _Flash 0
#pragma keywords _CUTOUT
#pragma holes

#pragma vertex standard
#pragma fragment
void main() {
    vec3 normal = SeenNormal(vNormal, vWorld);
#ifdef _CUTOUT
    if ((texture(_MainTex, vUv) * _Color * vColor).a < _Cutoff) discard;
#endif
    vec3 color = (texture(_MainTex, vUv) * _Color * vColor).rgb * Lit(normal, vWorld);
    float rim = pow(1.0 - abs(dot(normal, normalize(_CameraPosition.xyz - vWorld))), 2.0);
    fragColor = vec4(Fogged(color + _RimColor.rgb * rim * _Flash, vWorld), 1);
}
