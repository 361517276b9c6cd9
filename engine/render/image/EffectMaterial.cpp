#include "engine/render/image/EffectMaterial.h"

namespace engine {

static std::vector<const ImageShader*>& imageShaders() {
    static std::vector<const ImageShader*> all;
    return all;
}

ImageShader::ImageShader(const char* text) : text_(text) {
    imageShaders().push_back(this);
}
Shader& ImageShader::get() const {
    if (!shader_) shader_ = &KeepForever(Shader::From(text_, "image effect"));
    return *shader_;
}
void ImageShader::Install() {
    for (const ImageShader* each : imageShaders()) each->get();
}

}  // namespace engine
