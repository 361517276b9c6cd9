#include "engine/device/GlTexture.h"

#include <cstring>

#include "engine/core/Log.h"

namespace engine {
namespace {

struct GlFormat {
    GLenum inner, outer, type;
};

GlFormat FormatOf(PixelFormat format) {
    switch (format) {
        case PixelFormat::Rgba8:
            return {GL_RGBA8, GL_RGBA, GL_UNSIGNED_BYTE};
        case PixelFormat::Rgb8:
            return {GL_RGB8, GL_RGB, GL_UNSIGNED_BYTE};
        case PixelFormat::Rgb565:
            return {GL_RGB565, GL_RGB, GL_UNSIGNED_SHORT_5_6_5};
        case PixelFormat::Argb4444:
            return {GL_RGBA4, GL_RGBA, GL_UNSIGNED_SHORT_4_4_4_4};
        case PixelFormat::R8:
            return {GL_R8, GL_RED, GL_UNSIGNED_BYTE};
        case PixelFormat::RgbaHalf:
            return {GL_RGBA16F, GL_RGBA, GL_HALF_FLOAT};
        case PixelFormat::Depth:
            // CopyDepth requires equal formats, and the depth buffers of render targets have this one.
            return {GL_DEPTH24_STENCIL8, GL_DEPTH_STENCIL, GL_UNSIGNED_INT_24_8};
        case PixelFormat::Astc4x4:
            return {GL_COMPRESSED_RGBA_ASTC_4x4_KHR, 0, 0};
        case PixelFormat::Astc5x5:
            return {GL_COMPRESSED_RGBA_ASTC_5x5_KHR, 0, 0};
        case PixelFormat::Astc6x6:
            return {GL_COMPRESSED_RGBA_ASTC_6x6_KHR, 0, 0};
        case PixelFormat::Astc8x8:
            return {GL_COMPRESSED_RGBA_ASTC_8x8_KHR, 0, 0};
        case PixelFormat::Astc10x10:
            return {GL_COMPRESSED_RGBA_ASTC_10x10_KHR, 0, 0};
        case PixelFormat::Astc12x12:
            return {GL_COMPRESSED_RGBA_ASTC_12x12_KHR, 0, 0};
    }
    return {GL_RGBA8, GL_RGBA, GL_UNSIGNED_BYTE};
}

GLuint AddBuffer(GLenum place, GLenum format, int samples, const TextureForm& form, bool averagesOnChip) {
    GLuint buffer = 0;
    glGenRenderbuffers(1, &buffer);
    glBindRenderbuffer(GL_RENDERBUFFER, buffer);
    const auto reserve = averagesOnChip ? glRenderbufferStorageMultisampleEXT : glRenderbufferStorageMultisample;
    reserve(GL_RENDERBUFFER, samples > 1 ? samples : 0, format, form.width, form.height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer);
    return buffer;
}

// With this filter, Mesa's software renderer would need up to nine times as long for a picture.
bool CanFilterAnisotropically() {
    static const bool isSoftware = std::strstr(reinterpret_cast<const char*>(glGetString(GL_RENDERER)), "llvmpipe");
    return !isSoftware && epoxy_has_gl_extension("GL_EXT_texture_filter_anisotropic");
}

void WriteLevel(PixelFormat pixelFormat, GLint level, const PixelRect& part, std::span<const uint8_t> pixels) {
    const GlFormat format = FormatOf(pixelFormat);
    if (AstcBlockSize(pixelFormat))
        glCompressedTexSubImage2D(GL_TEXTURE_2D, level, part.x, part.y, part.width, part.height, format.inner,
                                  GLsizei(BytesOf(pixelFormat, part.width, part.height)), pixels.data());
    else
        glTexSubImage2D(GL_TEXTURE_2D, level, part.x, part.y, part.width, part.height, format.outer, format.type,
                        pixels.data());
}

}  // namespace

void GlTexture::Fill(std::span<const uint8_t> pixels) {
    const GLsizei levels = form.mipmaps ? std::ilogb(std::max(form.width, form.height)) + 1 : 1;
    glTexStorage2D(GL_TEXTURE_2D, levels, FormatOf(form.format).inner, form.width, form.height);
    const bool hasMipmaps = pixels.size() >= form.bytes();
    TextureForm mipmap = form;
    for (GLint level = 0; level < (hasMipmaps ? levels : 1); ++level, mipmap = mipmap.Halved()) {
        const size_t size = BytesOf(form.format, mipmap.width, mipmap.height);
        if (pixels.size() < size) break;
        WriteLevel(form.format, level, {0, 0, mipmap.width, mipmap.height}, pixels);
        pixels = pixels.subspan(size);
        if (form.mipmaps && !hasMipmaps && !AstcBlockSize(form.format)) glGenerateMipmap(GL_TEXTURE_2D);
    }
    if (form.format != PixelFormat::R8) return;
    // Single-channel textures hold the glyphs of fonts. Shaders written for colour textures read the opacity from
    // alpha, so the red channel is returned for the others, too.
    for (GLenum channel : {GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
        glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);
}

void GlTexture::Write(const PixelRect& part, std::span<const uint8_t> pixels) const {
    WriteLevel(form.format, 0, part, pixels);
}

void GlTexture::SetSampling(const TextureSampling& sampling) const {
    constexpr GLint wraps[] = {GL_REPEAT, GL_CLAMP_TO_EDGE, GL_MIRRORED_REPEAT};
    const GLint magnify = sampling.filter == TextureFilter::Point ? GL_NEAREST : GL_LINEAR;
    GLint shrink = magnify;
    if (form.mipmaps)
        shrink = sampling.filter == TextureFilter::Point       ? GL_NEAREST_MIPMAP_NEAREST
                 : sampling.filter == TextureFilter::Trilinear ? GL_LINEAR_MIPMAP_LINEAR
                                                               : GL_LINEAR_MIPMAP_NEAREST;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wraps[int(sampling.wrapU)]);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wraps[int(sampling.wrapV)]);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, magnify);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, shrink);
    // Depths can't be blended, only the results of comparing them. So a depth texture with a filter is meant for
    // shadows: shaders read it as a sampler2DShadow.
    if (form.format == PixelFormat::Depth)
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE,
                        magnify == GL_LINEAR ? GL_COMPARE_REF_TO_TEXTURE : GL_NONE);
    if (!form.mipmaps) return;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_BASE_LEVEL, HalvingsOf(form, sampling.halvings));
    if (CanFilterAnisotropically())
        glTexParameterf(GL_TEXTURE_2D, GL_TEXTURE_MAX_ANISOTROPY_EXT, float(sampling.anisotropy));
}

void GlTexture::MakeTarget() {
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    GLenum place = form.format == PixelFormat::Depth ? GL_DEPTH_STENCIL_ATTACHMENT : GL_COLOR_ATTACHMENT0;
    glFramebufferTexture2D(GL_FRAMEBUFFER, place, GL_TEXTURE_2D, name, 0);
    GLint most = 1;
    glGetIntegerv(GL_MAX_SAMPLES, &most);
    int samples = form.format == PixelFormat::Depth ? 1 : std::min(form.samples, most);
    // With this extension, phones average the samples on the chip: only the result is written to memory.
    const bool averagesOnChip = samples > 1 && epoxy_has_gl_extension("GL_EXT_multisampled_render_to_texture");
    if (samples > 1) {
        glGenFramebuffers(1, &smoothFrame);
        glBindFramebuffer(GL_FRAMEBUFFER, smoothFrame);
        if (averagesOnChip)
            glFramebufferTexture2DMultisampleEXT(GL_FRAMEBUFFER, place, GL_TEXTURE_2D, name, 0, samples);
        else
            smoothColor = AddBuffer(place, FormatOf(form.format).inner, samples, form, false);
    }
    if (form.depthBits > 0 && form.format != PixelFormat::Depth)
        depth = AddBuffer(GL_DEPTH_STENCIL_ATTACHMENT, GL_DEPTH24_STENCIL8, samples, form, averagesOnChip);
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        LogError("a render target of {} x {} in the format {} can't be drawn into", form.width, form.height,
                 int(form.format));
}

void GlTexture::Free() {
    const GLuint frames[] = {frame, smoothFrame};
    const GLuint buffers[] = {depth, smoothColor};
    glDeleteFramebuffers(2, frames);
    glDeleteRenderbuffers(2, buffers);
    glDeleteTextures(1, &name);
    *this = {};
}

}  // namespace engine
