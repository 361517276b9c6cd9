// Transparent scenery, and transparent parts of figures, such as hair.
#pragma shader Scene/Glass
#pragma tag RenderType Transparent
#pragma queue transparent
#pragma property texture _MainTex
#pragma property color _Color 1 1 1 0.5
#pragma property float _Cull 2
#pragma holes
#pragma global color _R4O_EnvironmentAmbientColor 1 1 1 1
#pragma zwrite off
#pragma blend alpha

#pragma vertex standard
#pragma fragment
void main() {
    vec4 color = texture(_MainTex, vUv) * _Color * vColor;
    vec3 light = Lit(normalize(vNormal), vWorld) * _R4O_EnvironmentAmbientColor.rgb * _R4O_EnvironmentAmbientColor.a;
    fragColor = vec4(Fogged(color.rgb * light, vWorld), color.a);
}
