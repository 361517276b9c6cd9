// The shaders of the content, read once before anything of it is drawn and kept from then on.
#pragma once

#include "client/assets/bundles/AssetRef.h"
#include "engine/core/Sequence.h"
#include "engine/render/Shader.h"

namespace client {

class ShaderPackage {
public:
    static constexpr const char* bundleName = "preload/shaderloader_pak.ab";
    static Sequence Load();
    // The one tagged "TransparentOf" such a shader, which draws the same with its "_Alpha"; none without.
    static Shader* FindTransparentShader(const std::string& name);

private:
    static inline std::vector<Strong<Shader>> shaders_;
    static inline AssetRefHolder bundle_;
};

}  // namespace client
