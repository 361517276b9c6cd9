// Objects on a stage that show shadows from a shadow map.
#pragma shader Scene/ShadowedStage
#pragma tag RenderType Opaque
#pragma property texture _MainTex
#pragma property color _Color
#pragma property matrix _ShadowMatrix
#pragma property texture _ShadowTexture
#pragma property float _ShadowBlurOffset 0.002
#pragma property float _ShadowIntensity 0

#pragma vertex standard
#pragma fragment
void main() {
    // A point 3 cm above the surface is compared, so that the surface doesn't shade itself.
    vec4 seen = _ShadowMatrix * vec4(vWorld + normalize(vNormal) * 0.03, 1);
    vec3 place = seen.xyz / seen.w;
    // In a perspective view, depth values of distant points lie closer together, so the tolerance shrinks with the
    // distance, down to the precision of the shadow map.
    float slack = max(0.006 / (seen.w * seen.w), 0.0006);
    float hidden = 0.0;
    for (int i = 0; i < 4; ++i) {
        vec2 beside = vec2(i % 2 * 2 - 1, i / 2 * 2 - 1) * _ShadowBlurOffset;
        hidden += texture(_ShadowTexture, place.xy + beside).r < place.z - slack ? 0.25 : 0.0;
    }
    if (seen.w <= 0.0 || place != clamp(place, 0.0, 1.0)) hidden = 0.0;
    vec4 color = texture(_MainTex, vUv) * _Color * vColor;
    fragColor = vec4(Fogged(color.rgb * Lit(normalize(vNormal), vWorld) * (1.0 - hidden * _ShadowIntensity), vWorld), color.a);
}
