// The tags of text meshes:
//
//     <color=#ff8800> <size=20> <b> <i> <nobr> <line-indent=12> <link=ID> <gradient=0.25,1>     each up to its </...>
//     <gradient=NAME> <font="NAME"> <font="NAME" material="NAME"> <material="NAME">             likewise
//     <sprite name="X"> <sprite="SHEET" anim=from,to,fps> <sprite anim=from,to,fps> <sprite anim=N>
//
// A tag can be closed by a "/" at its end. Everything else is shown as it is written.
#pragma once

#include "engine/ui/text/RichText.h"

namespace engine {

struct TextLink {
    std::string id, text;
    int firstCharacter = 0, length = 0;
};

struct TextSprite {
    std::string sheet, name;  // `sheet` is the name of the atlas; empty: the text's own atlas
    int from = 0, to = 0;
    float framesPerSecond = 0;
    // true: `from` is the number of an animation, whose frames TextMesh::spriteAnimationRequest provides
    bool byNumber = false;
};

// A row of the gradient texture, and the direction in which it runs across the section.
struct TextGradient {
    float row = 0;
    int mode = 0;
};

// The names of the font and the material for a section; empty: those of the text.
struct TextFace {
    std::string font, material;
    bool operator==(const TextFace&) const = default;
};

struct MeshTextParts {
    std::vector<TextLink> links;
    std::vector<TextSprite> sprites;
    std::vector<TextGradient> gradients;
    std::vector<TextFace> fonts;
};

using FindGradient = std::function<std::optional<TextGradient>(const std::string& name)>;
void ReadMeshText(std::string_view text, const TextStyle& style, TextLayout& layout, MeshTextParts& parts,
                  const FindGradient& findGradient = nullptr);

}  // namespace engine
