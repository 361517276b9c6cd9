// Particles in windows, which cover what is behind them. Unlike Effect/Particle, without fog.
#pragma shader Interface/Particle
#pragma tag RenderType Transparent
#pragma queue transparent
#pragma property texture _MainTex
#pragma property color _TintColor
#pragma cull off
#pragma zwrite off
#pragma blend alpha

#pragma vertex standard
#pragma fragment
void main() {
    fragColor = texture(_MainTex, vUv) * _TintColor * vColor;
}
