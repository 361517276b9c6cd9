// Makes OpenGL behave like a phone's driver, and tells how much it moves between the graphics chip and main memory.
//
//     PhoneDriver phone;                                 // must be created before the device
//     auto device = Device::OffScreen(2340, 1080);
//     ...
//     phone.TakeMegabytes();
//     Render::DrawFrame();
//     EXPECT_LT(phone.TakeMegabytes(), 40);
//
// Phones draw into fast memory on the chip. As soon as something else is drawn into, the result is written to main
// memory, except for buffers that were invalidated. When drawing continues, all buffers are read back that aren't cleared
// first. Textures that shaders read aren't counted, nor is the window.
//
// Invalidated buffers are filled with rubbish, so that a wrong picture shows that something still needed them.
#pragma once

#include <epoxy/egl.h>
#include <epoxy/gl.h>

#include <algorithm>
#include <array>
#include <span>
#include <utility>

namespace engine {

class PhoneDriver {
public:
    // With `averagesOnChip`, the driver has the extension GL_EXT_multisampled_render_to_texture. This imitation then draws
    // only one sample per pixel. As with some drivers, such a framebuffer's colours can't be copied to others.
    explicit PhoneDriver(bool averagesOnChip) : averagesOnChip(averagesOnChip) {}
    ~PhoneDriver() { active = outer_; }
    PhoneDriver(const PhoneDriver&) = delete;

    bool averagesOnChip;  // affects the render targets that are created from now on

    // Returns the traffic since the last call.
    double TakeMegabytes() {
        EndPass();
        return std::exchange(bytes_, 0) * 1e-6;
    }

private:
    // Replaces one of the function pointers through which libepoxy calls the driver.
    template <class Function>
    class Hook {
    public:
        Hook(const char* name, Function& place, Function ours)
            : driver(reinterpret_cast<Function>(eglGetProcAddress(name))),
              place_(place),
              before_(std::exchange(place, ours)) {}
        ~Hook() { place_ = before_; }
        const Function driver;

    private:
        Function& place_;
        const Function before_;
    };

    struct Buffer {
        double bytes = 0;
        bool isOnChip = false, isInvalid = false;
    };

    // Begins a pass if the current framebuffer isn't that of the last one.
    void BeginPass() {
        GLint frame = 0;
        glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &frame);
        if (frame == frame_) return;
        EndPass();
        frame_ = frame;
        buffers_[0] = {BytesOf(GL_DRAW_FRAMEBUFFER, GL_COLOR_ATTACHMENT0)};
        buffers_[1] = {BytesOf(GL_DRAW_FRAMEBUFFER, GL_DEPTH_ATTACHMENT)};
    }
    void EndPass() {
        if (std::exchange(frame_, 0) == 0) return;
        for (const Buffer& each : buffers_)
            if (each.isOnChip && !each.isInvalid) bytes_ += each.bytes;
    }
    void Draw() {
        BeginPass();
        for (Buffer& each : buffers_) {
            if (!std::exchange(each.isOnChip, true)) bytes_ += each.bytes;
            each.isInvalid = false;
        }
    }
    void Clear(GLbitfield what) {
        BeginPass();
        GLint scissor[4];
        glGetIntegerv(GL_SCISSOR_BOX, scissor);
        if (scissor[0] > 0 || scissor[1] > 0 || scissor[2] < width_ || scissor[3] < height_) return Draw();
        if (what & GL_COLOR_BUFFER_BIT) buffers_[0] = {buffers_[0].bytes, true};
        if (what & GL_DEPTH_BUFFER_BIT) buffers_[1] = {buffers_[1].bytes, true};
    }
    void Invalidate(std::span<const GLenum> attachments) {
        BeginPass();
        for (const GLenum each : attachments) {
            const bool isColor = each == GL_COLOR_ATTACHMENT0;
            Buffer& buffer = buffers_[isColor ? 0 : 1];
            buffer.isOnChip = buffer.isInvalid = true;
            Spoil(isColor);
        }
    }
    static void Spoil(bool isColor) {
        GLboolean depth = false, color[4];
        glGetBooleanv(GL_DEPTH_WRITEMASK, &depth);
        glGetBooleanv(GL_COLOR_WRITEMASK, color);
        glDisable(GL_SCISSOR_TEST);
        glDepthMask(true);
        glColorMask(true, true, true, true);
        const float pink[] = {1, 0, 1, 1};
        isColor ? glClearBufferfv(GL_COLOR, 0, pink) : glClearBufferfi(GL_DEPTH_STENCIL, 0, 0, 85);
        glColorMask(color[0], color[1], color[2], color[3]);
        glDepthMask(depth);
        glEnable(GL_SCISSOR_TEST);
    }
    // Returns false if the driver can't copy this.
    bool Copy(GLbitfield what) {
        EndPass();
        GLint from = 0;
        glGetIntegerv(GL_READ_FRAMEBUFFER_BINDING, &from);
        if (what & GL_COLOR_BUFFER_BIT && from == averaged_) return false;
        const GLenum attachment = what & GL_COLOR_BUFFER_BIT ? GL_COLOR_ATTACHMENT0 : GL_DEPTH_ATTACHMENT;
        bytes_ += BytesOf(GL_READ_FRAMEBUFFER, attachment) + BytesOf(GL_DRAW_FRAMEBUFFER, attachment);
        return true;
    }

    double BytesOf(GLenum framebuffer, GLenum attachment) {
        GLint frame = 0;
        glGetIntegerv(framebuffer == GL_READ_FRAMEBUFFER ? GL_READ_FRAMEBUFFER_BINDING : GL_DRAW_FRAMEBUFFER_BINDING,
                      &frame);
        if (frame == 0) return 0;  // the window
        const auto ask = [&](GLenum what) {
            GLint answer = 0;
            glGetFramebufferAttachmentParameteriv(framebuffer, attachment, what, &answer);
            return answer;
        };
        const GLint type = ask(GL_FRAMEBUFFER_ATTACHMENT_OBJECT_TYPE);
        if (type == GL_NONE) return 0;
        const auto name = GLuint(ask(GL_FRAMEBUFFER_ATTACHMENT_OBJECT_NAME));
        GLint samples = 0;
        if (type == GL_TEXTURE) {
            GLint bound = 0;
            glGetIntegerv(GL_TEXTURE_BINDING_2D, &bound);
            glBindTexture(GL_TEXTURE_2D, name);
            glGetTexLevelParameteriv(GL_TEXTURE_2D, 0, GL_TEXTURE_WIDTH, &width_);
            glGetTexLevelParameteriv(GL_TEXTURE_2D, 0, GL_TEXTURE_HEIGHT, &height_);
            glBindTexture(GL_TEXTURE_2D, GLuint(bound));
        } else {
            glBindRenderbuffer(GL_RENDERBUFFER, name);
            glGetRenderbufferParameteriv(GL_RENDERBUFFER, GL_RENDERBUFFER_WIDTH, &width_);
            glGetRenderbufferParameteriv(GL_RENDERBUFFER, GL_RENDERBUFFER_HEIGHT, &height_);
            glGetRenderbufferParameteriv(GL_RENDERBUFFER, GL_RENDERBUFFER_SAMPLES, &samples);
        }
        int bits = 0;
        for (const GLenum part : {GL_FRAMEBUFFER_ATTACHMENT_RED_SIZE, GL_FRAMEBUFFER_ATTACHMENT_GREEN_SIZE,
                                  GL_FRAMEBUFFER_ATTACHMENT_BLUE_SIZE, GL_FRAMEBUFFER_ATTACHMENT_ALPHA_SIZE,
                                  GL_FRAMEBUFFER_ATTACHMENT_DEPTH_SIZE, GL_FRAMEBUFFER_ATTACHMENT_STENCIL_SIZE})
            bits += ask(part);
        return double(width_) * height_ * std::max(1, samples) * bits / 8;
    }

    static inline PhoneDriver* active = nullptr;

    PhoneDriver* const outer_ = std::exchange(active, this);
    double bytes_ = 0;
    GLint frame_ = 0, width_ = 0, height_ = 0;  // the framebuffer of the current pass; 0: none
    std::array<Buffer, 2> buffers_;             // colour, depth
    GLint averaged_ = -1;                       // the framebuffer whose samples are averaged on the chip

    Hook<decltype(glClear)> clear_{"glClear", glClear, [](GLbitfield what) {
                                       active->Clear(what);
                                       active->clear_.driver(what);
                                   }};
    Hook<decltype(glDrawElements)> draw_{"glDrawElements", glDrawElements,
                                         [](GLenum mode, GLsizei count, GLenum type, const void* indices) {
                                             active->Draw();
                                             active->draw_.driver(mode, count, type, indices);
                                         }};
    Hook<decltype(glDrawElementsInstanced)> drawInstanced_{
        "glDrawElementsInstanced", glDrawElementsInstanced,
        [](GLenum mode, GLsizei count, GLenum type, const void* indices, GLsizei instances) {
            active->Draw();
            active->drawInstanced_.driver(mode, count, type, indices, instances);
        }};
    Hook<decltype(glBlitFramebuffer)> copy_{"glBlitFramebuffer", glBlitFramebuffer,
                                            [](GLint x0, GLint y0, GLint x1, GLint y1, GLint toX0, GLint toY0,
                                               GLint toX1, GLint toY1, GLbitfield what, GLenum filter) {
                                                if (!active->Copy(what)) return;
                                                active->copy_.driver(x0, y0, x1, y1, toX0, toY0, toX1, toY1, what,
                                                                     filter);
                                            }};
    Hook<decltype(glInvalidateFramebuffer)> invalidate_{
        "glInvalidateFramebuffer", glInvalidateFramebuffer,
        [](GLenum, GLsizei count, const GLenum* attachments) { active->Invalidate({attachments, size_t(count)}); }};

    // ---- the extension

    // The name of the extension takes the place of another one's.
    Hook<decltype(glGetStringi)> name_{
        "glGetStringi", glGetStringi, [](GLenum what, GLuint index) {
            return what == GL_EXTENSIONS && index == 0 && active->averagesOnChip
                       ? reinterpret_cast<const GLubyte*>("GL_EXT_multisampled_render_to_texture")
                       : active->name_.driver(what, index);
        }};
    Hook<decltype(glFramebufferTexture2DMultisampleEXT)> attach_{
        "glFramebufferTexture2DMultisampleEXT", glFramebufferTexture2DMultisampleEXT,
        [](GLenum target, GLenum place, GLenum kind, GLuint texture, GLint level, GLsizei) {
            glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &active->averaged_);
            glFramebufferTexture2D(target, place, kind, texture, level);
        }};
    Hook<decltype(glRenderbufferStorageMultisampleEXT)> reserve_{
        "glRenderbufferStorageMultisampleEXT", glRenderbufferStorageMultisampleEXT,
        [](GLenum target, GLsizei, GLenum format, GLsizei width, GLsizei height) {
            glRenderbufferStorage(target, format, width, height);
        }};
};

}  // namespace engine
