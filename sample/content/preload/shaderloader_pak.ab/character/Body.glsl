// The usual look of people, animals and monsters. With _CUTOUT, their texture can have holes, as for hair. With
// _FLASH_MODE_ON they glow after a hit; with ENABLE_HIGHTCLIP they vanish from the ground up.
#pragma shader Custom/Character/CH_Body
#pragma tag RenderType Opaque
#pragma property texture _MainTex
#pragma property color _Color
#pragma property color _TintColor
#pragma property float _Flash 0
#pragma property color _FlashColor 1 0.85 0.6 0.45
#pragma property float _Cutoff 0.5
#pragma property float _Cull 2
#pragma property float _ZTest 4
#pragma property texture _ClipHeightTex white exact
#pragma property float _ClipHeight 0
#pragma keywords _CUTOUT _FLASH_MODE_ON ENABLE_HIGHTCLIP
#pragma holes

#pragma vertex standard
#pragma fragment
void main() {
    vec3 normal = SeenNormal(vNormal, vWorld);
#ifdef ENABLE_HIGHTCLIP
    if (HeightLeft(vWorld, texture(_ClipHeightTex, vUv * 3.0).r, _ClipHeight) < 0.0) discard;
#endif
    vec4 color = texture(_MainTex, vUv) * _Color * _TintColor * vColor;
#ifdef _CUTOUT
    if (color.a < _Cutoff) discard;
#endif
    color.rgb *= Lit(normal, vWorld);
#ifdef _FLASH_MODE_ON
    color.rgb = mix(color.rgb, _FlashColor.rgb, _FlashColor.a * clamp(_Flash, 0.0, 1.0));
#endif
    fragColor = vec4(Fogged(color.rgb, vWorld), 1);
}
