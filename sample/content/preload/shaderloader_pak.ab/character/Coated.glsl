// A model with a coat of embers, ice or gold, through which its own texture is visible.
#pragma shader Custom/Character/CH_Coated
#pragma tag RenderType Opaque
#pragma property texture _MainTex
#pragma property color _Color
#pragma property float _Cutoff 0.5
#pragma property float _Cull 2
#pragma property color _CoatColor 0.5 0.8 1 1
#pragma property color _RimColor 0.9 1 1 1
#pragma property float _CoatWeight 0
#pragma keywords _CUTOUT
#pragma holes

#pragma vertex standard
#pragma fragment
void main() {
    vec3 normal = SeenNormal(vNormal, vWorld);
#ifdef _CUTOUT
    if ((texture(_MainTex, vUv) * _Color * vColor).a < _Cutoff) discard;
#endif
    vec3 own = (texture(_MainTex, vUv) * _Color * vColor).rgb;
    float bright = dot(own, vec3(0.3, 0.6, 0.1));
    float rim = pow(1.0 - abs(dot(normal, normalize(_CameraPosition.xyz - vWorld))), 2.0);
    vec3 coat = _CoatColor.rgb * (0.4 + bright) + _RimColor.rgb * rim;
    fragColor = vec4(Fogged(mix(own, coat, _CoatWeight) * mix(Lit(normal, vWorld), vec3(1), _CoatWeight * 0.5), vWorld), 1);
}
