// Particles, lines and trails that cover what is behind them.
#pragma shader Effect/Particle
#pragma tag RenderType Transparent
#pragma queue transparent
#pragma property texture _MainTex
#pragma property color _TintColor
#pragma global texture _CameraDepthTexture
#pragma cull off
#pragma zwrite off
#pragma blend alpha

#pragma vertex standard
#pragma fragment
void main() {
    vec4 color = texture(_MainTex, vUv) * _TintColor * vColor;
    fragColor = vec4(Fogged(color.rgb, vWorld), color.a * Softened(_CameraDepthTexture, vWorld));
}
