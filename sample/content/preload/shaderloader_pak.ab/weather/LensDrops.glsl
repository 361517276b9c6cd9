// The finished picture through the drops on a lens: where they are, one sees what lies beside.
#pragma shader Weather/LensDrops
#pragma property texture _MainTex
#pragma property texture _NoiseTex black
#pragma property float _NormalStr 0.5
#pragma cull off
#pragma ztest off
#pragma zwrite off

#pragma vertex screen
#pragma fragment
float Drop(vec2 uv) { return texture(_NoiseTex, uv).r; }
void main() {
    vec2 pixel = 1.5 / vec2(textureSize(_NoiseTex, 0));
    vec2 slope = vec2(Drop(vUv + vec2(pixel.x, 0)) - Drop(vUv - vec2(pixel.x, 0)), Drop(vUv + vec2(0, pixel.y)) - Drop(vUv - vec2(0, pixel.y)));
    vec3 seen = texture(_MainTex, vUv - slope * _NormalStr * 0.35).rgb;
    fragColor = vec4(seen + max(slope.y - slope.x, 0.0) * 0.25 * _NormalStr, 1);
}
