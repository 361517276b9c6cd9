// A picture that burns away and reveals another one: _BurnAmount is 0 at the start and 1 at the end.
#pragma shader Interface/Burn
#pragma queue transparent
#pragma property texture _MainTex white
#pragma property texture _BottomTex black
#pragma property float _BurnAmount 0
#pragma cull off
#pragma zwrite off
#pragma blend alpha

varying vec2 vUv;
varying vec4 vColor;
#pragma vertex
void main() {
    vUv = aUv;
    vColor = aColor;
    gl_Position = _ViewProjection * WorldPosition();
}
#pragma fragment
float Chance(vec2 place) { return fract(sin(dot(place, vec2(12.9898, 78.233))) * 43758.5453); }
float Cloud(vec2 place) {
    vec2 cell = floor(place), at = smoothstep(0.0, 1.0, fract(place));
    return mix(mix(Chance(cell), Chance(cell + vec2(1, 0)), at.x), mix(Chance(cell + vec2(0, 1)), Chance(cell + 1.0), at.x), at.y);
}
void main() {
    float paper = Cloud(vUv * 6.0) * 0.6 + Cloud(vUv * 17.0) * 0.3 + Cloud(vUv * 41.0) * 0.1;
    float left = paper - (_BurnAmount * 1.1 - 0.05);  // below 0, the upper picture has gone
    vec3 ember = mix(vec3(0.15, 0.05, 0.02), vec3(1.0, 0.55, 0.15), smoothstep(0.05, 0.0, left));
    vec3 above = mix(ember, texture(_MainTex, vUv).rgb, smoothstep(0.0, 0.07, left));
    fragColor = vec4(left > 0.0 ? above : texture(_BottomTex, vUv).rgb, 1.0) * vColor;
}
