// The content of a material's file, "NAME.material.json":
//
//     {"shader": "Scene/Lit", "colors": {"_Color": [1, 0.9, 0.8, 1]}, "textures": {"_MainTex": "Bricks"}}
#pragma once

#include "engine/render/Texture.h"

namespace engine {

struct MaterialData {
    std::string shader;
    std::map<std::string, Color> colors;
    std::map<std::string, float> floats;
    std::map<std::string, Vec4> vectors;
    std::map<std::string, Strong<Texture>> textures;
    std::vector<std::string> keywords;
    int queue = -1;
    BOOST_DESCRIBE_CLASS(MaterialData, (), (shader, colors, floats, vectors, textures, keywords, queue), (), ())
};

}  // namespace engine
