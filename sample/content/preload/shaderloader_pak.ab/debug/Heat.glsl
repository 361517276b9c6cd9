// Shows the brightness of the picture as colours: from dark through blue and yellow to white.
#pragma shader Debug/Heat
#pragma property texture _MainTex

#pragma vertex screen
#pragma fragment
void main() {
    float heat = texture(_MainTex, vUv).r * 3.0;
    fragColor = vec4(clamp(heat - 0.7, 0.0, 1.0), clamp(heat - 1.2, 0.0, 1.0), clamp(heat, 0.0, 0.6) + clamp(heat - 2.0, 0.0, 0.4), 1);
}
