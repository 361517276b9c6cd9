// Scenery: ground, walls, stones. Solid, or with holes under _CUTOUT. Shows lightmaps, fog and blob shadows.
#pragma shader Scene/Lit
#pragma tag RenderType Opaque
#pragma property texture _MainTex
#pragma property color _Color
#pragma property float _Cutoff 0.5
#pragma property float _Cull 2
#pragma property texture _Lightmap
#pragma global texture _ShadowNodeTex
#pragma global matrix _ShadowNodeTex_Projector
#pragma global vector _GlobalDiffLightDir
#pragma global color _GlobalDiffLightColor
#pragma keywords _CUTOUT LIGHTNING_ON

#pragma vertex standard
#pragma fragment
void main() {
    vec4 color = texture(_MainTex, vUv) * _Color * vColor;
#ifdef _CUTOUT
    if (color.a < _Cutoff) discard;
#endif
#ifdef LIGHTMAP_ON
    vec3 light = texture(_Lightmap, vLightmapUv).rgb * 2.0;
#else
    vec3 light = Lit(normalize(vNormal), vWorld);
#endif
#ifdef LIGHTNING_ON
    light += _GlobalDiffLightColor.rgb * max(0.0, dot(normalize(vNormal), _GlobalDiffLightDir.xyz));
#endif
    color.rgb *= light;
    vec3 onNodes = (_ShadowNodeTex_Projector * vec4(vWorld, 1)).xyz;
    if (onNodes == clamp(onNodes, 0.0, 1.0)) color.rgb *= texture(_ShadowNodeTex, onNodes.xy).rgb;
    fragColor = vec4(Fogged(color.rgb, vWorld), 1);
}
