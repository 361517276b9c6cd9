// A model that fades as a whole. Its depth is drawn first, so that its far side doesn't shine through.
#pragma shader Custom/Character/CH_Fade
#pragma tag RenderType Transparent
#pragma queue transparent
#pragma property texture _MainTex
#pragma property color _Color
#pragma property float _Alpha 1
#pragma property float _Cull 2
#pragma holes

#pragma colormask 0
#pragma vertex standard
#pragma fragment
void main() { fragColor = vec4(0); }

#pragma pass Color
#pragma colormask 15
#pragma zwrite off
#pragma blend alpha
#pragma vertex standard
#pragma fragment
void main() {
    vec4 color = texture(_MainTex, vUv) * _Color * vColor;
    fragColor = vec4(Fogged(color.rgb * Lit(SeenNormal(vNormal, vWorld), vWorld), vWorld), color.a * _Alpha);
}
