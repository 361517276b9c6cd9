// A flat picture in an overhead display.
#pragma shader HUD/WorldTitle
#pragma tag RenderType Transparent
#pragma queue transparent
#pragma property texture _MainTex
#pragma property color _Tint 1 1 1 1
#pragma cull off
#pragma zwrite off
#pragma blend alpha

#pragma vertex standard
#pragma fragment
void main() { fragColor = texture(_MainTex, vUv) * _Tint; }
