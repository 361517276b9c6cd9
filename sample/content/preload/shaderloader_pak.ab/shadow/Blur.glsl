// Softens projected shadows: the first pass draws a smaller, blurred picture, the second mixes it with the sharp one.
#pragma shader Shadow/Blur
#pragma property texture _MainTex
#pragma property texture _BlurTex

vec3 Around(sampler2D picture, vec2 uv, float reach) {
    vec2 pixel = reach / vec2(textureSize(picture, 0));
    vec3 sum = texture(picture, uv).rgb * 2.0;
    for (int i = 0; i < 8; ++i) {
        float turn = float(i) * 0.785398;
        sum += texture(picture, uv + vec2(cos(turn), sin(turn)) * pixel).rgb;
    }
    return sum * 0.1;
}

#pragma pass Smaller
#pragma vertex screen
#pragma fragment
void main() { fragColor = vec4(Around(_MainTex, vUv, 3.0), 1); }

#pragma pass Combine
#pragma vertex screen
#pragma fragment
void main() { fragColor = vec4(mix(Around(_MainTex, vUv, 1.0), Around(_BlurTex, vUv, 1.0), 0.6), 1); }
