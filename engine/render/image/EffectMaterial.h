// The material of an image effect, made from its shader's text when it first draws.
#pragma once

#include "engine/render/Material.h"

namespace engine {

class EffectMaterial {
public:
    Material& From(const char* shader) {
        if (!material_) material_ = MakeAsset<Material>(Shader::From(shader, "image effect").get());
        return *material_;
    }

private:
    Strong<Material> material_;
};

}  // namespace engine
