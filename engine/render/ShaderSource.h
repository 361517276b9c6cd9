// The text of a shader, taken apart. One file holds everything: what it is called, which values materials give it, how
// it draws, and its code in GLSL ES 3.00. The head is made of #pragma lines, so any editor shows the file properly:
//
//     #pragma shader Scene/Cutout
//     #pragma queue cutout                     background, geometry, cutout, transparent, overlay or a number
//     #pragma tag RenderType TransparentCutout
//     #pragma property texture _MainTex white  the code then reads texture(_MainTex, uv) ...
//     #pragma property color _Color 1 1 1 1    ... and _Color, as if they were its own uniforms
//     #pragma property float _Cutoff 0.5
//     #pragma keywords WEATHER_RAIN            defined while a material or everybody switches it on
//     #pragma holes                            under _ALPHA_GRID only _gridAlpha of its pixels are drawn, in a grid
//     #pragma grab _Behind                     copies the picture so far into this global texture first
//     #pragma cull off                         also: zwrite off | ztest always | blend alpha | colormask 0 | offset -1
//
//     vec3 Shade(...) { ... }                  code above the first stage belongs to both
//     #pragma vertex standard                  or its own code; see Prelude.glsl.cpp for what all shaders share
//     #pragma fragment
//     void main() { fragColor = ...; }
//
// Further kinds of property: vector, matrix, and `vectors NAME COUNT`, read as NAME(i). `global` instead of `property`:
// nobody's material has it. `instanced A B`: with instances, the vertex stage reads these two from each of them. After
// the first fragment stage `#pragma pass NAME` begins another pass, `#pragma subshader` another way to draw with tags
// and passes of its own.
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
    int count = 1;    // vectors it takes
    int place = 0;    // of the first among the material's constants; a texture's among the textures
    int tiling = -1;  // a texture's NAME_ST, where the code reads it
    bool global = false;
    int instanced = -1;  // 0 the instance's colour, 1 its vector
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
    std::string grab;  // the global texture that gets the picture so far before this is drawn
    std::vector<ShaderPass> passes;

    const std::string& Tag(std::string_view name) const;  // empty when it has none
};

struct ShaderSource {
    std::string name;
    std::vector<ShaderProperty> properties;
    std::vector<std::string> keywords;
    std::vector<SubShader> subShaders;
    std::string shared;  // code of both stages, with its line numbers
    bool hasHoles = false;
    int constantCount = 0;
    std::vector<std::string> textures;

    // Throws FormatError with file, line and what is wrong there.
    static ShaderSource Parse(std::string_view text, std::string_view fileName);
    ProgramSource Program(const ShaderPass& pass, const std::vector<std::string>& defines) const;
};

// What stands above every shader's own code, and the vertex stages that most use.
extern const char* const shaderPrelude;
extern const char *const standardVaryings, *const standardVertex;
extern const char *const screenVaryings, *const screenVertex;

}  // namespace engine
