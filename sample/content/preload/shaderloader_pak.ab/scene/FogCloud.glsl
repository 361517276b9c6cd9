// A bank of fog on a flat mesh. If the depth of the scenery is known, the fog becomes thinner near objects that stand
// in it.
#pragma shader Scene/FogCloud
#pragma tag RenderType Transparent
#pragma queue transparent
#pragma property texture _MainTex
#pragma property color _Color 1 1 1 1
#pragma property float _Softness 1.5
#pragma global texture _SimpleCameraDepthTexture
#pragma global vector _MobileTime
#pragma keywords R4O_SUPPORT_DEPTH_TEXTURE
#pragma zwrite off
#pragma cull off
#pragma blend alpha

#pragma vertex standard
#pragma fragment
void main() {
    vec2 drift = _MobileTime.y * vec2(0.011, 0.007);
    float thick = 0.45 + 0.75 * texture(_MainTex, vWorld.xz * 0.06 + drift).r * texture(_MainTex, vWorld.zx * 0.11 - drift).r;
    vec2 inside = smoothstep(0.0, 0.2, min(vUv, 1.0 - vUv));
    float alpha = _Color.a * min(thick, 1.0) * inside.x * inside.y;
#ifdef R4O_SUPPORT_DEPTH_TEXTURE
    float behind = texture(_SimpleCameraDepthTexture, gl_FragCoord.xy * _ScreenSize.zw).r * 100.0;
    alpha *= clamp((behind - dot(vWorld - _CameraPosition.xyz, _CameraForward.xyz)) / _Softness, 0.0, 1.0);
#endif
    fragColor = vec4(Fogged(_Color.rgb, vWorld), alpha);
}
