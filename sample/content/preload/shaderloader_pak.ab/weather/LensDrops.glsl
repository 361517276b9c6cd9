// The finished picture through the drops on a lens. Each shows the scene upside down, as a ball of water does. The drops'
// picture holds which way their surface leans (red, green; a half is upright) and how much of a drop is there (blue).
#pragma shader Weather/LensDrops
#pragma property texture _MainTex
#pragma property texture _NoiseTex black
#pragma property float _NormalStr 0.5
#pragma cull off
#pragma ztest off
#pragma zwrite off

#pragma vertex screen
#pragma fragment
void main() {
    vec3 drop = texture(_NoiseTex, vUv).rgb;
    vec2 lean = drop.rg * 2.0 - 1.0;
    vec3 through = texture(_MainTex, clamp(vUv - lean * vec2(0.09, 0.16), 0.0, 1.0)).rgb;
    // Little light comes through the rim; the sky glints above.
    through *= 1.0 - 0.45 * smoothstep(0.55, 1.0, length(lean));
    through += 0.3 * smoothstep(0.25, 0.0, distance(lean, vec2(-0.3, 0.5)));
    fragColor = vec4(mix(texture(_MainTex, vUv).rgb, through, drop.b * clamp(_NormalStr, 0.0, 1.0)), 1);
}
