// Pictures in windows that can shine, move, tremble and turn grey. Animation clips and scripts change the properties.
#pragma shader Interface/Effect
#pragma queue transparent
#pragma property texture _MainTex white
#pragma property texture _MaskTex white
#pragma property texture _TurbulenceTex gray exact
#pragma property texture _TurbulenceMask white
#pragma property color _MainColor 1 1 1 1
#pragma property float _Brightness 1
#pragma property float _Contrast 1
#pragma property float _Gray 0
#pragma property float _MainPannerX 0
#pragma property float _MainPannerY 0
#pragma property float _DistortPower 0
#pragma property float _PowerX 0
#pragma property float _PowerY 0
#pragma property float _NoiseStrength 0
#pragma property float _NoiseSeed 0
#pragma property float _Segment 24
#pragma property float _BlurPowerX 0
#pragma property float _BlurPowerY 0
#pragma property float _BlendSrc -1
#pragma property float _BlendDst -1
#pragma property float _BlendOp -1
#pragma property float _ZWrite -1
#pragma property float _Cull -1
#pragma property float _ColorMask -1
#pragma property vector _ClipRect -1000000000 -1000000000 1000000000 1000000000
#pragma keywords GLOW
#pragma cull off
#pragma zwrite off
#pragma blend alpha

varying vec2 vUv, vPlace;
varying vec4 vColor;
#pragma vertex
void main() {
    vUv = aUv;
    vPlace = aPosition.xy;
    vColor = aColor;
    gl_Position = _ViewProjection * WorldPosition();
}
#pragma fragment
float Chance(vec2 place) { return fract(sin(dot(place, vec2(12.9898, 78.233)) + _NoiseSeed) * 43758.5453); }
void main() {
    vec2 drift = texture(_TurbulenceTex, vUv + vec2(_PowerX, _PowerY) * _Time.x).rg - 0.5;
    vec2 uv = vUv + vec2(_MainPannerX, _MainPannerY) * _Time.x + drift * _DistortPower * texture(_TurbulenceMask, vUv).r;
    vec2 away = vec2(_BlurPowerX, _BlurPowerY);
    vec4 color = (texture(_MainTex, uv) * 2.0 + texture(_MainTex, uv - away) + texture(_MainTex, uv + away)) * 0.25;
    color *= vColor * _MainColor;
    color.rgb = ((color.rgb - 0.5) * _Contrast + 0.5) * _Brightness;
    color.rgb += (Chance(floor(vUv * _Segment)) - 0.5) * _NoiseStrength;
#ifdef GLOW
    float band = fract(_Time.x * 0.4) * 3.0 - 1.0;
    color.rgb += smoothstep(0.25, 0.0, abs(vUv.x + vUv.y * 0.5 - band)) * 0.7;
#endif
    color.rgb = mix(color.rgb, vec3(dot(color.rgb, vec3(0.3, 0.59, 0.11))), _Gray);
    color.a *= texture(_MaskTex, vUv).r;
    bool shown = vPlace.x >= _ClipRect.x && vPlace.y >= _ClipRect.y && vPlace.x <= _ClipRect.z && vPlace.y <= _ClipRect.w;
    fragColor = shown ? color : vec4(0.0);
}
