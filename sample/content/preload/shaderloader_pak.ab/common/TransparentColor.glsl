// One transparent colour, without lighting.
#pragma shader Custom/Common/TransparentColor
#pragma tag RenderType Transparent
#pragma queue transparent
#pragma property texture _MainTex
#pragma property color _Color
#pragma property color _Tint 1 1 1 1
#pragma cull off
#pragma zwrite off
#pragma blend alpha

#pragma vertex standard
#pragma fragment
void main() { fragColor = texture(_MainTex, vUv) * _Color * _Tint * vColor; }
