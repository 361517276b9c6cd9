#include "engine/render/BuiltInShaders.h"

#include "engine/render/image/EffectMaterial.h"

namespace engine {
namespace {

// For image passes: copies the source unchanged.
const char* const copy = R"glsl(
#pragma shader Copy
#pragma property texture _MainTex
#pragma vertex screen
#pragma fragment
void main() { fragColor = texture(_MainTex, vUv); }
)glsl";

const char* const color = R"glsl(
#pragma shader Color
#pragma property color _Color
#pragma vertex standard
#pragma fragment
void main() { fragColor = vColor * _Color; }
)glsl";

const char* const picture = R"glsl(
#pragma shader Texture
#pragma queue transparent
#pragma property texture _MainTex
#pragma property color _Color
#pragma cull off
#pragma zwrite off
#pragma blend alpha
#pragma vertex standard
#pragma fragment
void main() { fragColor = texture(_MainTex, vUv) * vColor * _Color; }
)glsl";

const char* const plain = R"glsl(
#pragma shader Plain
#pragma tag RenderType Opaque
#pragma property texture _MainTex
#pragma property color _Color 0.85 0.85 0.85 1
#pragma vertex standard
#pragma fragment
void main() {
    vec3 color = (texture(_MainTex, vUv) * _Color).rgb * Lit(normalize(vNormal), vWorld);
    fragColor = vec4(Fogged(color, vWorld), 1);
}
)glsl";

// A clear sky, drawn at the far plane.
const char* const sky = R"glsl(
#pragma shader Sky
#pragma property color _Top 0.24 0.46 0.78 1
#pragma property color _Horizon 0.78 0.88 0.95 1
#pragma property color _Ground 0.45 0.47 0.48 1
#pragma cull off
#pragma zwrite off
varying vec3 vWay;
#pragma vertex
void main() {
    vec4 corner = FullScreen();
    // Converts the screen corner back to a direction in the world.
    mat4 back = inverse(_ViewProjection);
    vec4 far = back * vec4(corner.xy, 1, 1), near = back * vec4(corner.xy, -1, 1);
    vWay = far.xyz / far.w - near.xyz / near.w;
    gl_Position = vec4(corner.xy, 1, 1);
}
#pragma fragment
void main() {
    float height = normalize(vWay).y;
    vec3 color = mix(_Horizon.rgb, _Top.rgb, pow(clamp(height, 0.0, 1.0), 0.6));
    fragColor = vec4(mix(color, _Ground.rgb, smoothstep(-0.02, -0.5, height)), 1);
}
)glsl";

// Writes only depth. Solid and cut-out objects cast shadows, transparent ones don't. The shadow of an object that fades in
// a grid has holes, too, and so fades with it.
const char* const caster = R"glsl(
#pragma shader Hidden/ShadowMap
#pragma tag RenderType Opaque
#pragma property texture _MainTex
#pragma property float _Cutoff 0.5
#pragma keywords _CUTOUT
#pragma holes
#pragma cull off
#pragma offset 2
#pragma vertex standard
#pragma fragment
void main() {
#ifdef _CUTOUT
    if (texture(_MainTex, vUv).a < _Cutoff) discard;
#endif
}

#pragma subshader
#pragma tag RenderType TransparentCutout
#pragma cull off
#pragma offset 2
#pragma vertex standard
#pragma fragment
void main() { if (texture(_MainTex, vUv).a < _Cutoff) discard; }
)glsl";

// Shows the panorama of a ReflectionProbe as a sky.
const char* const panorama = R"glsl(
#pragma shader Sky/Panorama
#pragma property texture _Tex
#pragma property color _Tint 1 1 1 1
#pragma cull off
#pragma zwrite off
varying vec3 vWay;
#pragma vertex
void main() {
    vec4 corner = FullScreen();
    mat4 back = inverse(_ViewProjection);
    vec4 far = back * vec4(corner.xy, 1, 1), near = back * vec4(corner.xy, -1, 1);
    vWay = far.xyz / far.w - near.xyz / near.w;
    gl_Position = vec4(corner.xy, 1, 1);
}
#pragma fragment
void main() {
    vec3 way = normalize(vWay);
    fragColor = textureLod(_Tex, vec2(atan(way.x, way.z) / 6.2831853, asin(way.y) / 3.1415927) + 0.5, 0.0) * _Tint;
}
)glsl";

template <const char* const& text>
Shader& Lasting() {
    static Shader& shader = KeepForever(Shader::From(text, "built in"));
    return shader;
}
Material& MaterialOf(Shader& shader) {
    return KeepForever(MakeAsset<Material>(&shader));
}

}  // namespace

void BuiltInShaders::Install() {
    Lasting<copy>();
    Lasting<color>();
    Lasting<picture>();
    Lasting<plain>();
    Lasting<caster>();
    Lasting<sky>();
    Lasting<panorama>();
    ImageShader::Install();
}

Material& BuiltInShaders::errorMaterial() {
    static Material& material = MaterialOf(Shader::error());
    return material;
}
Material& BuiltInShaders::copyMaterial() {
    static Material& material = MaterialOf(Lasting<copy>());
    return material;
}
Material& BuiltInShaders::plainMaterial() {
    static Material& material = MaterialOf(Lasting<plain>());
    return material;
}
Shader& BuiltInShaders::shadowCaster() {
    return Lasting<caster>();
}
Material& BuiltInShaders::skyMaterial() {
    static Material& material = MaterialOf(Lasting<sky>());
    return material;
}

}  // namespace engine
