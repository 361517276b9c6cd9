// Scenery such as ground, walls and stones. With _CUTOUT, its texture can have holes. Supports lightmaps, round shadows
// and the weather of a map: tint, clouds, snow, rain, lightning, and fog near the ground.
#pragma shader Scene/Lit
#pragma tag RenderType Opaque
#pragma property texture _MainTex
#pragma property color _Color
#pragma property float _Cutoff 0.5
#pragma property float _Cull 2
#pragma property float _Gloss 0
#pragma property texture _Lightmap
#pragma property float _CausticsBelow -10000
#pragma global texture _ShadowNodeTex
#pragma global matrix _ShadowNodeTex_Projector
#pragma global vector _MobileTime
#pragma global color _R4O_EnvironmentAmbientColor 1 1 1 1
#pragma global texture _R4O_CloudTex
#pragma global vector _R4O_CloudParam
#pragma global float _R4O_CloudWeight
#pragma global texture _SnowTexture
#pragma global float _SnowGlobalIntensity
#pragma global texture _RippleTex gray
#pragma global texture _ReflectionTex
#pragma global float _RainIntensity
#pragma global vector R4O_LightningDirectionGloss
#pragma global vector _GlobalDiffLightDir
#pragma global color _GlobalDiffLightColor
#pragma global texture _CausticsAnimationTexture black
#pragma global vector causticsOffsetAndScale
#pragma global vector causticsAnimationColorChannel
#pragma global float _HeightFogLow
#pragma global float _HeightFogHeight
#pragma keywords _CUTOUT _HEIGHT_FOG R4O_CLOUD R4O_OVERLAYER_SNOW WEATHER_RAIN R4O_LIGHTNING LIGHTNING_ON _SCENE_DISABLE_SPEC _PLAIN_SCENERY

#pragma vertex standard
#pragma fragment
vec3 Shine(vec3 normal, vec3 way, float strength) {
    vec3 halfWay = normalize(normalize(way) + normalize(_CameraPosition.xyz - vWorld));
    return vec3(strength * pow(max(dot(normal, halfWay), 0.0), 40.0));
}

// Returns the brightness of the light patterns that waves cast on the ground below them. The water's surface is at the
// height _CausticsBelow.
float Caustics(float faceUp) {
    float deep = _CausticsBelow - vWorld.y;
    if (deep <= 0.0) return 0.0;
    vec2 place = causticsOffsetAndScale.xy + fract(vWorld.xz * 0.35) * causticsOffsetAndScale.zw;
    return dot(textureLod(_CausticsAnimationTexture, place, 0.0), causticsAnimationColorChannel) * min(deep * 4.0, 1.0) * faceUp * 0.5;
}

void main() {
    vec3 normal = SeenNormal(vNormal, vWorld);
    vec4 color = texture(_MainTex, vUv) * _Color * vColor;
#ifdef _CUTOUT
    if (color.a < _Cutoff) discard;
#endif
    float faceUp = smoothstep(0.55, 0.9, normal.y);
#ifdef R4O_OVERLAYER_SNOW
    color.rgb = mix(color.rgb, texture(_SnowTexture, vWorld.xz * 0.2).rgb, faceUp * _SnowGlobalIntensity);
#endif

    vec3 tint = _R4O_EnvironmentAmbientColor.rgb * _R4O_EnvironmentAmbientColor.a;
#ifdef LIGHTMAP_ON
    vec3 light = texture(_Lightmap, vLightmapUv).rgb * 2.0 * tint;
#else
    vec3 light = Lit(normal, vWorld) * tint;
#endif
#ifdef R4O_CLOUD
    float cloud = texture(_R4O_CloudTex, vWorld.xz * _R4O_CloudParam.xy + _MobileTime.y * _R4O_CloudParam.zw).r;
    light *= 1.0 - _R4O_CloudWeight * (1.0 - cloud);
#endif
#ifdef R4O_LIGHTNING
    light += max(dot(normal, normalize(R4O_LightningDirectionGloss.xyz)), 0.0) * R4O_LightningDirectionGloss.w;
#endif
#ifdef LIGHTNING_ON
    light += max(dot(normal, normalize(_GlobalDiffLightDir.xyz)), 0.0) * _GlobalDiffLightColor.rgb;
#endif
    light += Caustics(faceUp);
    vec3 onNodes = (_ShadowNodeTex_Projector * vec4(vWorld, 1)).xyz;
    if (onNodes == clamp(onNodes, 0.0, 1.0)) {
        // The shadow darkens neither walls nor what is above the creature's waist, such as roofs. See Shadow/Blob.
        vec2 spot = texture(_ShadowNodeTex, onNodes.xy).rg;
        float strength = 1.0 - spot.r;
        if (strength * onNodes.z >= spot.g - spot.r) light *= 1.0 - strength * strength * faceUp * vec3(0.5, 0.5, 0.45);
    }
    color.rgb *= light;

#ifndef _PLAIN_SCENERY
#ifndef _SCENE_DISABLE_SPEC
    if (_Gloss > 0.0) color.rgb += Shine(normal, _LightPlace[0].xyz - vWorld * _LightPlace[0].w, _Gloss);
#endif
#ifdef WEATHER_RAIN
    float near = clamp(1.2 - distance(vWorld, _CameraPosition.xyz) * 0.06, 0.0, 1.0);
    vec2 ring = (texture(_RippleTex, vWorld.xz * 0.5).xy - 0.5) * near;
    vec3 wet = normalize(normal + vec3(ring.x, 0, ring.y) * faceUp);
    vec3 back = reflect(normalize(vWorld - _CameraPosition.xyz), wet);
    float film = faceUp * _RainIntensity;
    color.rgb = mix(color.rgb * (1.0 - 0.3 * film), texture(_ReflectionTex, back.xz * 0.5 + 0.5).rgb, 0.22 * film);
    color.rgb += dot(ring, vec2(0.6, 0.8)) * 0.3 * film;
#endif
#endif

#ifdef _HEIGHT_FOG
    float thick = clamp(1.0 - (vWorld.y - _HeightFogLow) / max(_HeightFogHeight, 0.01), 0.0, 1.0);
    color.rgb = mix(color.rgb, _FogColor.rgb, thick * clamp(distance(vWorld, _CameraPosition.xyz) * 0.04, 0.0, 0.85));
#endif
    fragColor = vec4(Fogged(color.rgb, vWorld), 1);
}
