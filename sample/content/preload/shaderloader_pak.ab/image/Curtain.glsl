// The picture opens from its centre like an eye. The part that is still closed has the colour of the evening.
#pragma shader ImageEffect/Curtain
#pragma property texture _MainTex
#pragma property color _Color 0.09 0.07 0.13 1
#pragma property float _Open 1       // 0: closed, 1: fully open

#pragma vertex screen
#pragma fragment
void main() {
    const float edge = 0.12;
    vec2 size = vec2(textureSize(_MainTex, 0));
    float away = length((vUv - 0.5) * size) / (0.5 * length(size));  // distance from the centre: 1 in the corners
    fragColor = mix(_Color, texture(_MainTex, vUv), smoothstep(0.0, edge, _Open * (1.0 + edge) - away));
}
