// The code that all shaders share. A vertex stage usually needs
//
//     vec4 world = WorldPosition();          // of this vertex; handles skinning and instancing
//     gl_Position = _ViewProjection * world;
//     vNormal = WorldNormal();
//
// and a fragment stage
//
//     color.rgb = Fogged(color.rgb * Lit(normalize(vNormal), vWorld), vWorld);
//
// Varyings are declared with `varying`, which means `out` in the vertex stage and `in` in the fragment stage. Most
// shaders needn't write a vertex stage: "#pragma vertex standard" provides vUv, vLightmapUv, vColor, vNormal and
// vWorld, and "#pragma vertex screen" is for image passes: it provides vUv, and ignores depth and cull settings.
#include "engine/render/ShaderSource.h"

const char* const engine::standardVaryings =
    "varying vec2 vUv, vLightmapUv;\nvarying vec4 vColor;\nvarying vec3 vNormal, vWorld;\n";
const char* const engine::standardVertex = R"glsl(
void main() {
    vec4 world = WorldPosition();
#ifdef _MainTex_ST
    vUv = aUv * _MainTex_ST.xy + _MainTex_ST.zw;
#else
    vUv = aUv;
#endif
    vLightmapUv = aUv2 * _LightmapST.xy + _LightmapST.zw;
    vColor = aColor;
    vNormal = WorldNormal();
    vWorld = world.xyz;
    gl_Position = _ViewProjection * world;
}
)glsl";

const char* const engine::screenVaryings = "varying vec2 vUv;\n";
const char* const engine::screenVertex = R"glsl(
void main() {
    vUv = aUv;
    gl_Position = FullScreen();
}
)glsl";

const char* const engine::shaderPrelude = R"glsl(
precision highp float;
precision highp int;
precision highp sampler2D;

layout(std140) uniform Frame {
    mat4 _View, _Projection, _ViewProjection;
    vec4 _CameraPosition;  // w: 1 for a perspective camera, 0 for an orthographic one
    vec4 _CameraForward;   // w: the distance in metres over which soft particles fade; 0: they have hard edges
    vec4 _Time;            // Render::shaderTime in seconds, its sine and cosine, and the frame's duration
    vec4 _ScreenSize;      // x, y: this camera's resolution in pixels; z, w: the size of one pixel
    vec4 _FogColor;
    vec4 _FogRange;        // start, end, density, mode: 0 none, 1 linear, 2 exponential, 3 squared
    vec4 _AmbientSky, _AmbientEquator, _AmbientGround;
    vec4 _LightPlace[8];   // w = 0: the direction to a directional light; otherwise the light's position
    vec4 _LightColor[8];   // w: the light's range
    ivec4 _LightLayers[8]; // x: which layers it lights; 0 ends the list
    mat4 _LightShadowMatrix;  // from world space to the shadow map and its depth, each 0 to 1
    vec4 _LightShadow;     // index of the light; softness, as a share of the map; a surface's offset in metres; range in metres
};

// The object's data: four columns of its matrix, the lightmap's scale and offset, and its render layer (x), whether each
// bone is a separate object (y), and whether it receives no shadows (z).
uniform vec4 _Object[6];
#define _LightmapST _Object[4]

vec3 Ambient(vec3 normal) {
    return mix(_AmbientEquator.rgb, normal.y > 0.0 ? _AmbientSky.rgb : _AmbientGround.rgb, abs(normal.y));
}

#if defined(SHADOWED) && defined(FRAGMENT)
uniform highp sampler2DShadow _LightShadowMap;
// Returns the share of the shadow-casting light that reaches a position, from 0 to 1.
float Unshadowed(vec3 normal, vec3 world) {
    // A point slightly above the surface is compared, so that the surface doesn't shade itself.
    vec3 place = (_LightShadowMatrix * vec4(world + normal * _LightShadow.z, 1)).xyz;
    if (place != clamp(place, 0.0, 1.0)) return 1.0;
    float light = textureLod(_LightShadowMap, place, 0.0);
    if (_LightShadow.y > 0.0) {
        for (int i = 0; i < 8; ++i) {
            float turn = float(i) * 0.7853982;
            vec2 beside = vec2(cos(turn), sin(turn)) * _LightShadow.y * (i % 2 == 0 ? 1.0 : 0.6);
            light += textureLod(_LightShadowMap, vec3(place.xy + beside, place.z), 0.0);
        }
        light /= 9.0;
    }
    float away = dot(world - _CameraPosition.xyz, _CameraForward.xyz) / _LightShadow.w;
    return mix(light, 1.0, smoothstep(0.8, 1.0, away));
}
#endif

// Returns the light at a position, including ambient light.
vec3 Lit(vec3 normal, vec3 world) {
    vec3 sum = Ambient(normal);
    int layer = 1 << int(_Object[5].x);
    for (int i = 0; i < 8 && _LightLayers[i].x != 0; ++i) {
        if ((_LightLayers[i].x & layer) == 0) continue;
        vec3 way = _LightPlace[i].xyz - world * _LightPlace[i].w;
        float fade = 1.0;
        if (_LightPlace[i].w > 0.0) {
            float part = clamp(1.0 - dot(way, way) / (_LightColor[i].w * _LightColor[i].w), 0.0, 1.0);
            fade = part * part;
        }
#if defined(SHADOWED) && defined(FRAGMENT)
        if (i == int(_LightShadow.x)) fade *= Unshadowed(normal, world);
#endif
        sum += _LightColor[i].rgb * fade * max(0.0, dot(normal, normalize(way)));
    }
    return sum;
}

float FogAmount(vec3 world) {
    float depth = dot(world - _CameraPosition.xyz, _CameraForward.xyz);
    if (_FogRange.w == 1.0) return clamp((depth - _FogRange.x) / max(_FogRange.y - _FogRange.x, 1e-4), 0.0, 1.0);
    float thick = depth * _FogRange.z;
    if (_FogRange.w == 2.0) return 1.0 - exp(-thick);
    if (_FogRange.w == 3.0) return 1.0 - exp(-thick * thick);
    return 0.0;
}
vec3 Fogged(vec3 color, vec3 world) { return mix(color, _FogColor.rgb, FogAmount(world)); }

#ifdef VERTEX
#define varying out

layout(location = 0) in vec3 aPosition;
layout(location = 1) in vec3 aNormal;
layout(location = 2) in vec4 aTangent;
layout(location = 3) in vec4 aColor;
layout(location = 4) in vec2 aUv;
layout(location = 5) in vec2 aUv2;
layout(location = 6) in vec2 aUv3;
layout(location = 7) in vec2 aUv4;
layout(location = 8) in vec4 aBoneWeights;
layout(location = 9) in vec4 aBoneIndices;
layout(location = 10) in vec4 aInstanceRow0;
layout(location = 11) in vec4 aInstanceRow1;
layout(location = 12) in vec4 aInstanceRow2;
layout(location = 13) in vec4 aInstanceColor;
layout(location = 14) in vec4 aInstanceVector;

#ifdef SKINNED
layout(std140) uniform Bones { vec4 _Bones[768]; };  // each matrix takes three rows
vec4 BoneRow(int row) {
    ivec4 bone = ivec4(aBoneIndices) * 3 + row;
    vec4 weight = aBoneWeights;
    return _Bones[bone.x] * weight.x + _Bones[bone.y] * weight.y + _Bones[bone.z] * weight.z + _Bones[bone.w] * weight.w;
}
#endif

mat4 ObjectToWorld() {
#if defined(SKINNED)
    return transpose(mat4(BoneRow(0), BoneRow(1), BoneRow(2), vec4(0, 0, 0, 1)));
#elif defined(INSTANCED)
    return transpose(mat4(aInstanceRow0, aInstanceRow1, aInstanceRow2, vec4(0, 0, 0, 1)));
#else
    return mat4(_Object[0], _Object[1], _Object[2], _Object[3]);
#endif
}
#if defined(INSTANCED) || defined(SKINNED)
flat out float vFoot;
#endif
vec4 WorldPosition(vec3 position) {
    mat4 place = ObjectToWorld();
#if defined(INSTANCED)
    vFoot = place[3].y;
#elif defined(SKINNED)
    vFoot = _Object[5].y > 0.0 ? place[3].y : _Object[3].y;
#endif
    return place * vec4(position, 1);
}
vec4 WorldPosition() { return WorldPosition(aPosition); }
// Also correct for non-uniform scales.
vec3 WorldNormal(vec3 normal) {
    mat3 m = mat3(ObjectToWorld());
    return normalize(mat3(cross(m[1], m[2]), cross(m[2], m[0]), cross(m[0], m[1])) * normal * sign(determinant(m)));
}
vec3 WorldNormal() { return WorldNormal(aNormal); }
// For image passes, which draw one quad over the whole screen.
vec4 FullScreen() { return vec4(aPosition.xy * 2.0, 0, 1); }
#endif

#ifdef FRAGMENT
#define varying in
layout(location = 0) out vec4 fragColor;

// Returns the normal of the side that the camera sees, for shaders that also draw the backs of surfaces. Leaves often have
// normals that point up or away from the tree instead of away from the surface; these stay, so that both sides look alike.
// Compares neighbouring pixels, so it has to be called before any `discard`.
vec3 SeenNormal(vec3 normal, vec3 world) {
    normal = normalize(normal);
    vec3 side = normalize(cross(dFdx(world), dFdy(world)));
    vec3 toCamera = mix(-_CameraForward.xyz, _CameraPosition.xyz - world, _CameraPosition.w);
    bool isHidden = dot(normal, side) * sign(dot(side, toCamera)) < -0.5;
    return isHidden && !gl_FrontFacing ? -normal : normal;
}

// Converts a value of _CameraDepthTexture to the distance from the camera plane.
float EyeDepth(float depth) {
    float clip = depth * 2.0 - 1.0;
    return _Projection[2][3] != 0.0 ? _Projection[3][2] / (clip + _Projection[2][2]) : (_Projection[3][2] - clip) / _Projection[2][2];
}

// Returns the share of a particle that is left near the surfaces behind it, from 0 to 1, so that it has no hard edge there.
// `depths` is _CameraDepthTexture.
float Softened(sampler2D depths, vec3 world) {
    if (_CameraForward.w == 0.0) return 1.0;
    float behind = EyeDepth(texelFetch(depths, ivec2(gl_FragCoord.xy), 0).r);
    return clamp((behind - dot(world - _CameraPosition.xyz, _CameraForward.xyz)) / _CameraForward.w, 0.0, 1.0);
}

// Screen-door transparency: returns true for pixels to discard, so that a share of `alpha` remains.
bool GridHides(float alpha) {
    ivec2 p = ivec2(gl_FragCoord.xy) & 3;
    int grid[16] = int[16](0, 8, 2, 10, 12, 4, 14, 6, 3, 11, 1, 9, 15, 7, 13, 5);
    return alpha * 16.0 <= float(grid[p.y * 4 + p.x]) + 0.5;
}

#if defined(INSTANCED) || defined(SKINNED)
flat in float vFoot;
#else
#define vFoot _Object[3].y
#endif
// For models, two metres high, that dissolve from the ground up. Returns less than 0 where the model has dissolved, and a
// small positive value along the edge. `gone` is the progress from 0 to 1.
float HeightLeft(vec3 world, float noise, float gone) {
    return (world.y - vFoot) * 0.5 + noise * 0.12 - gone * 1.15;
}
#endif
)glsl";
