// Transparent scenery, and transparent parts of figures, such as hair. The depth of opaque pixels is drawn first: some
// programs call a whole model transparent because its texture could be, and its far side would cover its near one.
#pragma shader Scene/Glass
#pragma tag RenderType Transparent
#pragma queue transparent
#pragma property texture _MainTex
#pragma property color _Color 1 1 1 0.5
#pragma property float _Cull 2
#pragma holes
#pragma global color _R4O_EnvironmentAmbientColor 1 1 1 1

#pragma colormask 0
#pragma vertex standard
#pragma fragment
void main() {
    if ((texture(_MainTex, vUv) * _Color * vColor).a < 0.95) discard;
    fragColor = vec4(0);
}

#pragma pass Color
#pragma colormask 15
#pragma zwrite off
#pragma blend alpha
#pragma vertex standard
#pragma fragment
void main() {
    vec4 color = texture(_MainTex, vUv) * _Color * vColor;
    vec3 light = Lit(SeenNormal(vNormal, vWorld), vWorld) * _R4O_EnvironmentAmbientColor.rgb * _R4O_EnvironmentAmbientColor.a;
    fragColor = vec4(Fogged(color.rgb * light, vWorld), color.a);
}
