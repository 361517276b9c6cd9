// Bright areas glow beyond their edges. The last pass turns the picture gray instead.
#pragma shader ImageEffect/Bloom
#pragma property texture _MainTex
#pragma property texture _Bloom black
#pragma property vector _Parameter 1 0 0.25 0.5   // spread, unused, threshold, intensity
#pragma property float _conAmount 1
#pragma property color _grayColor 0.299 0.587 0.114 1
#pragma property float _grayAmount 1
#pragma keywords _ALPHA_GLOSS_ON

vec2 Pixel() { return 1.0 / vec2(textureSize(_MainTex, 0)); }
// Returns the weighted mean of seven pixels along a line; the near ones count more.
vec4 Blurred(vec2 way) {
    float weights[4] = float[4](0.25, 0.2, 0.12, 0.055);
    vec4 sum = texture(_MainTex, vUv) * weights[0];
    for (int i = 1; i < 4; ++i) sum += (texture(_MainTex, vUv + way * float(i)) + texture(_MainTex, vUv - way * float(i))) * weights[i];
    return sum;
}

#pragma pass Combine
#pragma vertex screen
#pragma fragment
void main() {
    vec4 color = texture(_MainTex, vUv);
    color.rgb = (color.rgb - 0.5) * _conAmount + 0.5 + texture(_Bloom, vUv).rgb;
    fragColor = color;
}

#pragma pass Threshold
#pragma vertex screen
#pragma fragment
void main() {
    vec2 step = Pixel();
    vec4 color = (texture(_MainTex, vUv + step) + texture(_MainTex, vUv - step) + texture(_MainTex, vUv + vec2(step.x, -step.y)) + texture(_MainTex, vUv + vec2(-step.x, step.y))) * 0.25;
#ifdef _ALPHA_GLOSS_ON
    color.rgb *= color.a;
#endif
    fragColor = vec4(max(color.rgb - _Parameter.z, 0.0) * _Parameter.w, color.a);
}

#pragma pass Vertical
#pragma vertex screen
#pragma fragment
void main() { fragColor = Blurred(vec2(0, Pixel().y) * _Parameter.x); }

#pragma pass Horizontal
#pragma vertex screen
#pragma fragment
void main() { fragColor = Blurred(vec2(Pixel().x, 0) * _Parameter.x); }

#pragma pass VerticalWide
#pragma vertex screen
#pragma fragment
void main() { fragColor = Blurred(vec2(0, Pixel().y) * _Parameter.x * 1.5); }

#pragma pass HorizontalWide
#pragma vertex screen
#pragma fragment
void main() { fragColor = Blurred(vec2(Pixel().x, 0) * _Parameter.x * 1.5); }

#pragma pass Gray
#pragma vertex screen
#pragma fragment
void main() {
    vec4 color = texture(_MainTex, vUv);
    fragColor = vec4(mix(color.rgb, vec3(dot(color.rgb, _grayColor.rgb)), _grayAmount), color.a);
}
