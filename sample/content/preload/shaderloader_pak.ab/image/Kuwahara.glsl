// Turns the picture into flat patches with clear edges: each pixel becomes the mean of the most uniform of the four
// squares that meet there. Pass n uses squares that reach n + 1 pixels far.
#pragma shader Hidden/KuwaharaFilter
#pragma property texture _MainTex
#pragma property vector _PSize 0 0 0 0

void Quarter(int radius, vec2 way, inout vec4 best, inout float least) {
    vec4 sum = vec4(0);
    vec3 squares = vec3(0);
    for (int y = 0; y <= radius; ++y)
        for (int x = 0; x <= radius; ++x) {
            vec4 color = texture(_MainTex, vUv + vec2(float(x), float(y)) * way * _PSize.xy);
            sum += color;
            squares += color.rgb * color.rgb;
        }
    float count = float((radius + 1) * (radius + 1));
    sum /= count;
    vec3 spread = abs(squares / count - sum.rgb * sum.rgb);
    float varies = spread.r + spread.g + spread.b;
    if (varies >= least) return;
    least = varies;
    best = sum;
}

vec4 Painted(int radius) {
    vec4 best = vec4(0);
    float least = 100.0;
    Quarter(radius, vec2(-1, -1), best, least);
    Quarter(radius, vec2(1, -1), best, least);
    Quarter(radius, vec2(-1, 1), best, least);
    Quarter(radius, vec2(1, 1), best, least);
    return best;
}

#pragma vertex screen
#pragma fragment
void main() { fragColor = Painted(1); }
#pragma pass
#pragma vertex screen
#pragma fragment
void main() { fragColor = Painted(2); }
#pragma pass
#pragma vertex screen
#pragma fragment
void main() { fragColor = Painted(3); }
#pragma pass
#pragma vertex screen
#pragma fragment
void main() { fragColor = Painted(4); }
#pragma pass
#pragma vertex screen
#pragma fragment
void main() { fragColor = Painted(5); }
#pragma pass
#pragma vertex screen
#pragma fragment
void main() { fragColor = Painted(6); }
