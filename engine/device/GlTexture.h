// A texture in OpenGL, with the frames that are drawn into when it is a target. Whoever calls has bound it.
#pragma once

#include <epoxy/gl.h>

#include "engine/device/Device.h"

namespace engine {

struct GlTexture {
    GLuint name = 0, frame = 0, depth = 0;
    GLuint smoothFrame = 0, smoothColor = 0;  // where a smoothed target is drawn; `frame` gets the finished picture
    TextureForm form;

    void Fill(std::span<const uint8_t> pixels);
    void Write(const PixelRect& part, std::span<const uint8_t> pixels) const;
    void SetSampling(const TextureSampling& sampling) const;
    void MakeTarget();  // another frame is bound afterwards
    void Free();
};

}  // namespace engine
