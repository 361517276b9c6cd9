// The shader of an image effect, ready before it first draws, and a material of it for each effect.
//
//     static const ImageShader gray(R"glsl(
//     #pragma shader Image/Gray
//     ...)glsl");
//     Material& material = material_.From(gray);
#pragma once

#include "engine/render/Material.h"

namespace engine {

class ImageShader {
public:
    explicit ImageShader(const char* text);
    Shader& get() const;
    static void Install();  // from then on all are known by name

private:
    const char* text_;
    mutable Shader* shader_ = nullptr;
};

class EffectMaterial {
public:
    Material& From(const ImageShader& shader) {
        if (!material_) material_ = MakeAsset<Material>(&shader.get());
        return *material_;
    }

private:
    Strong<Material> material_;
};

}  // namespace engine
