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
#pragma keywords _CUTOUT

#pragma vertex standard
#pragma fragment
void main() {
    vec4 color = texture(_MainTex, vUv) * _Color * vColor;
#ifdef _CUTOUT
    if (color.a < _Cutoff) discard;
#endif
#ifdef LIGHTMAP_ON
    color.rgb *= texture(_Lightmap, vLightmapUv).rgb * 2.0;
#else
    color.rgb *= Lit(normalize(vNormal), vWorld);
#endif
    vec3 onNodes = (_ShadowNodeTex_Projector * vec4(vWorld, 1)).xyz;
    if (onNodes == clamp(onNodes, 0.0, 1.0)) color.rgb *= texture(_ShadowNodeTex, onNodes.xy).rgb;
    fragColor = vec4(Fogged(color.rgb, vWorld), 1);
}
