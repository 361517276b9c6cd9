// A material with a single light source, whose position and radius are set by a node of the scene.
#pragma shader Debug/NodeLight
#pragma tag RenderType Opaque
#pragma property texture _MainTex
#pragma property color _Color
#pragma global vector _CH_STD_PointLightWorldPos

#pragma vertex standard
#pragma fragment
void main() {
    vec3 way = _CH_STD_PointLightWorldPos.xyz - vWorld;
    float near = clamp(1.0 - length(way) / max(_CH_STD_PointLightWorldPos.w, 0.01), 0.0, 1.0);
    float light = 0.15 + 1.6 * near * max(dot(normalize(vNormal), normalize(way)), 0.0);
    fragColor = vec4(texture(_MainTex, vUv).rgb * _Color.rgb * light, 1);
}
