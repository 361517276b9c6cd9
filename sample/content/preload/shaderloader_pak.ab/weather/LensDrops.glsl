// The finished picture, seen through drops on a lens. Each drop shows the scene upside down. The texture of the drops
// contains the slope of their surface (red and green, 0.5 is flat) and the opacity of the drop (blue).
#pragma shader Weather/LensDrops
#pragma property texture _MainTex
#pragma property texture _NoiseTex black
#pragma property float _NormalStr 0.5

#pragma vertex screen
#pragma fragment
void main() {
    vec3 drop = texture(_NoiseTex, vUv).rgb;
    vec2 lean = drop.rg * 2.0 - 1.0;
    vec3 through = texture(_MainTex, clamp(vUv - lean * vec2(0.09, 0.16), 0.0, 1.0)).rgb;
    // The rim of a drop is darker, and its upper part reflects the sky.
    through *= 1.0 - 0.45 * smoothstep(0.55, 1.0, length(lean));
    through += 0.3 * smoothstep(0.25, 0.0, distance(lean, vec2(-0.3, 0.5)));
    fragColor = vec4(mix(texture(_MainTex, vUv).rgb, through, drop.b * clamp(_NormalStr, 0.0, 1.0)), 1);
}
