// Transparent scenery.
#pragma shader Scene/Glass
#pragma tag RenderType Transparent
#pragma queue transparent
#pragma property texture _MainTex
#pragma property color _Color 1 1 1 0.5
#pragma zwrite off
#pragma blend alpha

#pragma vertex standard
#pragma fragment
void main() {
    vec4 color = texture(_MainTex, vUv) * _Color * vColor;
    fragColor = vec4(Fogged(color.rgb * Lit(normalize(vNormal), vWorld), vWorld), color.a);
}
