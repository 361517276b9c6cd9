// One colour, with lighting. Also replaces materials that are missing.
#pragma shader Custom/Common/Color
#pragma tag RenderType Opaque
#pragma property texture _MainTex
#pragma property color _Color

#pragma vertex standard
#pragma fragment
void main() { fragColor = vec4(Fogged((texture(_MainTex, vUv) * _Color).rgb * Lit(normalize(vNormal), vWorld), vWorld), 1); }
