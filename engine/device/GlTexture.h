// An OpenGL texture and, if it is a render target, its framebuffers. Before calling Fill, Write or SetSampling, the
// caller binds the texture.
#pragma once

#include <epoxy/gl.h>

#include "engine/device/Device.h"

namespace engine {

struct GlTexture {
    GLuint name = 0, frame = 0, depth = 0;
    // Only for an antialiased target: cameras draw into `smoothFrame`. The texture is read through `frame`, which has no
    // samples. `smoothColor` holds the samples until they are resolved into `frame`; it is 0 if the driver does that by
    // itself.
    GLuint smoothFrame = 0, smoothColor = 0;
    TextureForm form;
    GLbitfield forgotten = 0;  // which buffers of a render target aren't needed any more, as for glClear

    void Fill(std::span<const uint8_t> pixels);
    void Write(const PixelRect& part, std::span<const uint8_t> pixels) const;
    void SetSampling(const TextureSampling& sampling) const;
    // creates the framebuffers of a render target; afterwards the caller must bind its own framebuffer again
    void MakeTarget();
    void Free();
};

}  // namespace engine
