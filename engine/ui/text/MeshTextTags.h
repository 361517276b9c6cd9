// The tags of text meshes:
//
//     <color=#ff8800> <size=20> <b> <i> <nobr> <line-indent=12> <link=ID> <gradient=0.25,1>     each up to its </...>
//     <gradient=NAME> <font="NAME"> <font="NAME" material="NAME"> <material="NAME">             likewise
//     <sprite name="X"> <sprite="SHEET" anim=from,to,fps> <sprite anim=from,to,fps> <sprite anim=N>
//
// A tag may close itself with "/". What isn't one of these shows as it is written.
#pragma once

#include "engine/ui/text/RichText.h"

namespace engine {

struct TextLink {
    std::string id, text;
    int firstCharacter = 0, length = 0;
};

struct TextSprite {
    std::string sheet, name;  // no sheet: the text's own
    int from = 0, to = 0;
    float framesPerSecond = 0;
    bool byNumber = false;  // `from` is a number that the program gives frames for
};

// A row of the gradient texture, and how it runs over the section.
struct TextGradient {
    float row = 0;
    int mode = 0;
};

// What letters are drawn with, by names; the text's own where none is said.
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
