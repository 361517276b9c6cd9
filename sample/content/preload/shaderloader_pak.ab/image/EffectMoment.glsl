// Short effects on the whole picture: radial blur, colour channels that drift apart, and flashes, each with its own
// keyword. With the VIGNETTE keywords, the centre stays unchanged.
#pragma shader ImageEffect/EffectMoment
#pragma property texture _MainTex
#pragma property float _Factor 0
#pragma property vector _RadialBlur_Center 0.5 0.5 0 0
#pragma property vector _RadialBlur_Params 0.1 4 0.4 0.7   // strength, samples, sharpness, darkness
#pragma property float _Chromatic_Factor 0
#pragma property float _Chromatic_Offset 0.02
#pragma property float _Chromatic_VignetteFactor 0.5
#pragma property float _Flash_Factor 0
#pragma property float _Flash_Edge_Factor 0
#pragma property float _Flash_Edge_Soft 0
#pragma property color _Flash_Color1 0 0 0 1
#pragma property color _Flash_Color2 1 1 1 1
#pragma keywords _RADIALBLURMODE_ON _RADIALBLURMODE_VIGNETTE _CHROMATICMODE_ON _CHROMATICMODE_VIGNETTE _FLASHCOLORMODE_ON

// Returns 0 at the centre, 1 in the corners.
float FromMiddle(vec2 middle) { return clamp(length(vUv - middle) * 1.42, 0.0, 1.0); }

vec3 Picture(vec2 uv) {
#if defined(_RADIALBLURMODE_ON) || defined(_RADIALBLURMODE_VIGNETTE)
    vec2 way = (uv - _RadialBlur_Center.xy) * _RadialBlur_Params.x * _Factor;
#ifdef _RADIALBLURMODE_VIGNETTE
    way *= smoothstep(0.0, max(1.0 - _RadialBlur_Params.z, 0.05), FromMiddle(_RadialBlur_Center.xy));
#endif
    int samples = clamp(int(_RadialBlur_Params.y), 1, 16);
    vec3 sum = vec3(0);
    for (int i = 0; i < samples; ++i) sum += texture(_MainTex, uv - way * float(i) / float(samples)).rgb;
    return sum / float(samples);
#else
    return texture(_MainTex, uv).rgb;
#endif
}

#pragma vertex screen
#pragma fragment
void main() {
    vec3 color = Picture(vUv);
#if defined(_CHROMATICMODE_ON) || defined(_CHROMATICMODE_VIGNETTE)
    vec2 apart = vec2(_Chromatic_Offset * _Chromatic_Factor * _Factor, 0);
#ifdef _CHROMATICMODE_VIGNETTE
    apart *= mix(1.0, FromMiddle(vec2(0.5)), clamp(_Chromatic_VignetteFactor, 0.0, 1.0));
#endif
    color.r = Picture(vUv + apart).r;
    color.b = Picture(vUv - apart).b;
#endif
#ifdef _RADIALBLURMODE_VIGNETTE
    color *= 1.0 - _RadialBlur_Params.w * _Factor * 0.5 * pow(FromMiddle(_RadialBlur_Center.xy), 3.0);
#endif
#ifdef _FLASHCOLORMODE_ON
    // The flash has two colours, for dark and for bright parts of the picture, with a soft transition.
    float bright = dot(color, vec3(0.3, 0.59, 0.11)), soft = max(_Flash_Edge_Soft, 0.001);
    vec3 flash = mix(_Flash_Color1.rgb, _Flash_Color2.rgb, smoothstep(_Flash_Edge_Factor - soft, _Flash_Edge_Factor + soft, bright));
    color = mix(color, flash, clamp(_Flash_Factor * _Factor, 0.0, 1.0));
#endif
    fragColor = vec4(color, 1);
}
