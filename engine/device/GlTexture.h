// An OpenGL texture and, if it is a render target, its framebuffers. Before calling Fill, Write or SetSampling, the
// caller binds the texture.
#pragma once

#include <epoxy/gl.h>

#include "engine/device/Device.h"

namespace engine {

struct GlTexture {
    GLuint name = 0, frame = 0, depth = 0;
    // only for an antialiased target: cameras draw into these, and the result is resolved into `frame`
    GLuint smoothFrame = 0, smoothColor = 0;
    TextureForm form;

    void Fill(std::span<const uint8_t> pixels);
    void Write(const PixelRect& part, std::span<const uint8_t> pixels) const;
    void SetSampling(const TextureSampling& sampling) const;
    // creates the framebuffers of a render target; afterwards the caller must bind its own framebuffer again
    void MakeTarget();
    void Free();
};

}  // namespace engine
