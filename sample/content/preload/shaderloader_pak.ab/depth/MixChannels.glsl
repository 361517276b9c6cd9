// Combines two pictures: one becomes the red channel, the other the green one.
#pragma shader Hidden/MixChannels
#pragma property texture _MainTex
#pragma property texture _ChannelRedTex black
#pragma property texture _ChannelGreenTex black

#pragma vertex screen
#pragma fragment
void main() { fragColor = vec4(texture(_ChannelRedTex, vUv).r, texture(_ChannelGreenTex, vUv).r, 0, 1); }
