// Particles, lines and trails of light, which only brighten what is behind them.
#pragma shader Effect/Glow
#pragma tag RenderType Transparent
#pragma queue transparent
#pragma property texture _MainTex
#pragma property color _TintColor
#pragma global texture _CameraDepthTexture
#pragma cull off
#pragma zwrite off
#pragma blend add

#pragma vertex standard
#pragma fragment
void main() {
    vec4 color = texture(_MainTex, vUv) * _TintColor * vColor;
    fragColor = vec4(color.rgb, color.a * (1.0 - FogAmount(vWorld)) * Softened(_CameraDepthTexture, vWorld));
}
