// Grass that moves in the wind and leans away from creatures, drawn by the thousand. The colour of an instance tints
// the blades towards their tips.
#pragma shader Scene/Grass
#pragma tag RenderType TransparentCutout
#pragma queue cutout
#pragma property texture _MainTex
#pragma property color _Color 0.45 0.72 0.25 1
#pragma property color _FootColor 0.16 0.32 0.12 1
#pragma property float _Sway 0.12
#pragma property float _Height 1
#pragma instanced _Color
#pragma global texture _ForceMapTex
#pragma global matrix _ForceMapProjector
#pragma global vector _ForceSrcCenter
#pragma global float _ForceSrcCenterRadius
#pragma global texture _WorldSpaceTerrainMapTex
#pragma global vector _WorldSpaceTerrainMapST
#pragma global texture _WorldSpaceLightMapTex
#pragma global vector _WorldSpaceLightMapST
#pragma global color _R4O_EnvironmentAmbientColor 1 1 1 1
#pragma global float _HeightFogLow
#pragma global float _HeightFogHeight
#pragma keywords R4O_SUPPORT_FORCEMAP R4O_SUPPORT_POINTFORCE _HEIGHT_FOG
#pragma cull off

varying vec3 vTint, vWorld;
varying vec2 vUv;

#pragma vertex
// Returns how far the blade is pushed sideways (x, y) and down (z).
vec3 Pressed(vec3 root) {
#ifdef R4O_SUPPORT_FORCEMAP
    vec3 place = (_ForceMapProjector * vec4(root, 1)).xyz;
    if (place.xy != clamp(place.xy, 0.0, 1.0)) return vec3(0);
    vec3 force = texture(_ForceMapTex, place.xy).rgb;
    return vec3((force.rg - 0.5) * 2.0, 1) * force.b;
#elif defined(R4O_SUPPORT_POINTFORCE)
    vec2 way = root.xz - _ForceSrcCenter.xz;
    float force = clamp(1.0 - length(way) / max(_ForceSrcCenterRadius, 0.01), 0.0, 1.0);
    return vec3(normalize(way + 1e-4), 1) * force;
#else
    return vec3(0);
#endif
}

void main() {
    vec4 world = WorldPosition();
    vec3 root = ObjectToWorld()[3].xyz;
    float tall = aPosition.y / _Height, wind = sin(_Time.x * 1.7 + world.x * 0.9 + world.z * 0.6) + 0.4 * sin(_Time.x * 4.1 + world.x * 2.3);
    world.xz += vec2(wind, wind * 0.5) * _Sway * tall * tall;
    vec3 pressed = Pressed(root) * tall;
    world.xz += pressed.xy * 0.7 * _Height;
    world.y -= pressed.z * (world.y - root.y) * 0.75;
    vUv = aUv;
    vec3 foot = _FootColor.rgb;
    if (_WorldSpaceTerrainMapST.z > 0.0) foot = texture(_WorldSpaceTerrainMapTex, (root.xz + _WorldSpaceTerrainMapST.xy) * _WorldSpaceTerrainMapST.zw).rgb;
    vec3 light = Lit(vec3(0, 1, 0), world.xyz);
    if (_WorldSpaceLightMapST.z > 0.0) light = texture(_WorldSpaceLightMapTex, (root.xz + _WorldSpaceLightMapST.xy) * _WorldSpaceLightMapST.zw).rgb * 2.0;
    vTint = mix(foot, _Color.rgb, aUv.y) * aColor.rgb * light * _R4O_EnvironmentAmbientColor.rgb * _R4O_EnvironmentAmbientColor.a;
    vWorld = world.xyz;
    gl_Position = _ViewProjection * world;
}
#pragma fragment
void main() {
    if (texture(_MainTex, vUv).a < 0.5) discard;
    vec3 color = vTint;
#ifdef _HEIGHT_FOG
    float thick = clamp(1.0 - (vWorld.y - _HeightFogLow) / max(_HeightFogHeight, 0.01), 0.0, 1.0);
    color = mix(color, _FogColor.rgb, thick * clamp(distance(vWorld, _CameraPosition.xyz) * 0.04, 0.0, 0.85));
#endif
    fragColor = vec4(Fogged(color, vWorld), 1);
}
