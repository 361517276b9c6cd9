// Water with reflections of its surroundings, as far as the quality tier allows. Drawn before everything else that is
// transparent: sorted by distance like effects, it would cover those above its far half.
#pragma shader Scene/Pond
#pragma tag RenderType Transparent
#pragma queue 2999
#pragma property color _Color 1 1 1 1
#pragma property texture _ReflectionTex
#pragma property texture _DepthMask black
#pragma property float _DepthMaskSize 1
#pragma property float _Waves 0.012
#pragma global vector _MobileTime
#pragma global color _R4O_EnvironmentAmbientColor 1 1 1 1
#pragma keywords REFLECTIVE_OFF REFLECTIVE_TEXTURE REFLECTIVE_SCREENTEXTURE
#pragma zwrite off
#pragma blend alpha

#pragma vertex standard
#pragma fragment
void main() {
    vec4 color = _Color * vColor;
    vec3 toEye = normalize(_CameraPosition.xyz - vWorld);
    float t = _MobileTime.y;
    vec2 wave = vec2(sin(vWorld.x * 3.1 + t * 1.3) + sin(vWorld.z * 4.7 - t * 1.9), sin(vWorld.z * 3.7 + t * 1.1) + sin(vWorld.x * 5.3 + t * 1.7));
    vec3 tint = _R4O_EnvironmentAmbientColor.rgb * _R4O_EnvironmentAmbientColor.a;
    color.rgb *= Lit(vec3(0, 1, 0), vWorld) * tint;
    // the mask covers a square of _DepthMaskSize metres, whose lower left corner is at -_DepthMask_ST.zw
    vec2 depth = texture(_DepthMask, (vWorld.xz * _DepthMask_ST.xy + _DepthMask_ST.zw) / _DepthMaskSize).rg;
    color = mix(color, vec4(color.rgb * 0.55, 0.97), depth.r);
    color.rgb = mix(color.rgb, 0.95 * tint, depth.g * 0.7);
#ifndef REFLECTIVE_OFF
    vec3 mirrored = texture(_ReflectionTex, gl_FragCoord.xy * _ScreenSize.zw + wave * _Waves).rgb;
    float share = 0.12 + 0.75 * pow(1.0 - max(toEye.y, 0.0), 3.0);
    color.rgb = mix(color.rgb, mirrored, share);
    color.a = max(color.a, share);
#endif
    color.rgb += max(wave.x * wave.y - 2.6, 0.0) * 0.12 * tint;
    fragColor = vec4(Fogged(color.rgb, vWorld), color.a);
}
