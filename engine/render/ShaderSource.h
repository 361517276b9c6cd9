// The parsed source of a shader. One file holds everything: the name, the properties that materials set, the render
// states, and the code in GLSL ES 3.00. All but the code is written in #pragma lines, so that any editor shows the file
// properly:
//
//     #pragma shader Scene/Cutout
//     #pragma queue cutout                     background, geometry, cutout, transparent, overlay or a number
//     #pragma tag RenderType TransparentCutout
//     #pragma property texture _MainTex white  the code then reads texture(_MainTex, uv) ...
//     #pragma property color _Color 1 1 1 1    ... and _Color, as if they were its own uniforms
//     #pragma property float _Cutoff 0.5
//     #pragma keywords WEATHER_RAIN            defined in the code while enabled in the material or globally
//     #pragma holes                            with _ALPHA_GRID, draws only a share _gridAlpha of the pixels, in a grid
//     #pragma grab _Behind                     first copies the image drawn so far into this global texture
//     #pragma cull off                         also: zwrite off | ztest always | blend alpha | colormask 0 | offset -1
//
//     vec3 Shade(...) { ... }                  code above the first stage is shared by both stages
//     #pragma vertex standard                  or custom code; Prelude.glsl.cpp has what all shaders share
//     #pragma fragment
//     void main() { fragColor = ...; }
//
// Other types of properties are vector, matrix, and `vectors NAME COUNT`, which the code reads as NAME(i). If the code reads
// exact numbers from a texture, such as heights, `texture _Heights exact` keeps releases for phones from compressing it.
// With `global` in place of `property`, the value is set for all shaders and never by a material. With `instanced A B`,
// instanced draw calls give each instance its own values of these two properties. After the first fragment stage,
// `#pragma pass NAME` begins another pass, and `#pragma subshader` begins an alternative with its own tags and passes;
// see Camera::SetReplacementShader.
#pragma once

#include "engine/device/Device.h"

namespace engine {

enum class PropertyKind { Float, Color, Vector, Matrix, Vectors, Texture };

struct ShaderProperty {
    std::string name;
    int id = 0;
    PropertyKind kind = PropertyKind::Float;
    Vec4 initial;
    std::string plainTexture = "white";
    bool isExact = false;  // a texture of numbers, which must not be compressed
    int count = 1;         // number of vectors that it occupies
    // Index of the property's first vector among the material's constants; for a texture, its index among the
    // material's textures.
    int place = 0;
    // For textures, the index of the constant NAME_ST (scale and offset); -1 if the code doesn't use it.
    int tiling = -1;
    bool global = false;
    int instanced = -1;  // taken from each instance: 0 its colour, 1 its vector; -1: not instanced
};

struct ShaderPass {
    std::string name;
    DrawState state;
    std::string varyings, vertex, fragment;
    int vertexLine = 0, fragmentLine = 0;
};

struct SubShader {
    std::vector<std::pair<std::string, std::string>> tags;
    int queue = 2000;
    std::string grab;  // the global texture that receives a copy of the image drawn so far; empty: no copy
    std::vector<ShaderPass> passes;

    const std::string& Tag(std::string_view name) const;  // empty if the tag isn't set
};

struct ShaderSource {
    std::string name;
    std::vector<ShaderProperty> properties;
    std::vector<std::string> keywords;
    std::vector<SubShader> subShaders;
    std::string shared;  // code shared by both stages; keeps the line numbers of the file
    bool hasHoles = false;
    int constantCount = 0;
    std::vector<std::string> textures;

    // Throws FormatError with the file, the line and the reason.
    static ShaderSource Parse(std::string_view text, std::string_view fileName);
    ProgramSource Program(const ShaderPass& pass, const std::vector<std::string>& defines) const;
};

// The code that precedes every shader's own code, and the standard vertex stages.
extern const char* const shaderPrelude;
extern const char *const standardVaryings, *const standardVertex;
extern const char *const screenVaryings, *const screenVertex;

}  // namespace engine
