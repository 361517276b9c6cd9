// ImageShader declares the shader of an image effect; EffectMaterial creates the material for each instance of the
// effect.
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
    static void Install();  // creates all declared shaders, so that Shader::Find knows them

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
