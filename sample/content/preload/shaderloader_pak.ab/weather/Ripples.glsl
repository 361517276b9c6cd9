// Rings of raindrops on wet ground, drawn into a small texture that repeats. It contains the slope of the surface; gray
// is flat. Each RIPPLE keyword from L1 to L4 adds more rings.
#pragma shader Weather/Ripples
#pragma property texture _MainTex
#pragma property vector _RainTime
#pragma property float _RippleHeight 1
#pragma keywords RIPPLE_L1 RIPPLE_L2 RIPPLE_L3 RIPPLE_L4

float Chance(vec2 cell, float which) { return fract(sin(dot(cell, vec2(127.1, 311.7)) + which * 74.7) * 43758.5453); }

// Each cell has one drop at a random place, whose ring grows and fades. Rings reach into the neighbouring cells.
vec2 Rings(vec2 uv, float age, float which) {
    const float cells = 4.0;
    vec2 place = uv * cells, tilt = vec2(0);
    for (int i = 0; i < 9; ++i) {
        vec2 cell = floor(place) + vec2(i % 3 - 1, i / 3 - 1), home = mod(cell, cells);
        float now = fract(age + Chance(home, which + 3.0));
        vec2 way = place - cell - vec2(Chance(home, which), Chance(home, which + 1.0)) * 0.6 - 0.2;
        float far = length(way), ring = (far - now * 0.8) * 9.0;
        tilt += way / max(far, 0.01) * sin(clamp(ring, -3.14159, 3.14159)) * (1.0 - now) * (1.0 - now) * step(far, 0.9);
    }
    return tilt;
}

#pragma vertex screen
#pragma fragment
void main() {
    vec2 tilt = vec2(0);
#if defined(RIPPLE_L1) || defined(RIPPLE_L2) || defined(RIPPLE_L3) || defined(RIPPLE_L4)
    tilt += Rings(vUv, _RainTime.x, 0.0);
#endif
#if defined(RIPPLE_L2) || defined(RIPPLE_L3) || defined(RIPPLE_L4)
    tilt += Rings(vUv + vec2(0.37, 0.11), _RainTime.y, 10.0);
#endif
#if defined(RIPPLE_L3) || defined(RIPPLE_L4)
    tilt += Rings(vUv + vec2(0.13, 0.59), _RainTime.z, 20.0);
#endif
#ifdef RIPPLE_L4
    tilt += Rings(vUv + vec2(0.71, 0.29), _RainTime.w, 30.0);
#endif
    fragColor = vec4(tilt * _RippleHeight * 0.35 + 0.5, 0.5, 1) * texture(_MainTex, vUv);
}
