// The device that draws with OpenGL ES 3.0.
#include "engine/core/Log.h"
#include "engine/device/Device.h"
#include "engine/device/GlContext.h"
#include "engine/device/GlProgram.h"
#include "engine/device/GlState.h"
#include "engine/device/GlTexture.h"
#include "engine/platform/DeviceInfo.h"

namespace engine {
namespace {

constexpr GLenum topologies[] = {GL_TRIANGLES, GL_LINES, GL_POINTS};
constexpr GLuint firstInstanceAttribute = GLuint(VertexAttribute::Count);
// Size of the uniform buffers, in bytes: that of the largest block declared in any shader. Strict drivers refuse to
// draw from a smaller buffer, even if the shader never reads the rest.
constexpr GLsizeiptr blockSize = 768 * sizeof(Vec4);

template <class T>
T& Slot(std::vector<T>& list, GpuId id) {
    if (list.empty()) list.emplace_back();  // slot 0 stays empty: id 0 means "no resource"
    return list[id < list.size() ? id : 0];
}
template <class T>
GpuId Store(std::vector<T>& list, std::vector<GpuId>& free, T value) {
    if (list.empty()) list.emplace_back();
    if (free.empty()) {
        list.push_back(std::move(value));
        return GpuId(list.size() - 1);
    }
    GpuId id = free.back();
    free.pop_back();
    list[id] = std::move(value);
    return id;
}

class GlDevice : public Device {
public:
    explicit GlDevice(std::unique_ptr<GlContext> context) : context_(std::move(context)) {
        SetUp();
        context_->onRenewal = [this] { BeginAnew(); };
    }

    ~GlDevice() override {
        Use();
        for (GpuId id = 1; id < textures_.size(); ++id) FreeTexture(id);
        for (GpuId id = 1; id < geometries_.size(); ++id) FreeGeometry(id);
        for (GpuId id = 1; id < programs_.size(); ++id) FreeProgram(id);
        const GLuint buffers[] = {frame_, bones_, instances_};
        glDeleteBuffers(3, buffers);
        if (active == this) active = nullptr;
    }

    std::string interfaceName() const override { return name_; }
    int width() const override { return context_->width(); }
    int height() const override { return context_->height(); }

    bool Supports(PixelFormat format, bool asTarget) const override {
        if (AstcBlockSize(format)) return !asTarget && epoxy_has_gl_extension("GL_KHR_texture_compression_astc_ldr");
        if (format == PixelFormat::RgbaHalf && asTarget)
            return epoxy_has_gl_extension("GL_EXT_color_buffer_half_float") ||
                   epoxy_has_gl_extension("GL_EXT_color_buffer_float");
        return true;
    }

    // ---- textures

    GpuId MakeTexture(const TextureForm& form, std::span<const uint8_t> pixels) override {
        Use();
        GlTexture texture;
        texture.form = form;
        glGenTextures(1, &texture.name);
        state_.SelectTexture(texture.name);
        texture.Fill(pixels);
        texture.SetSampling({});
        if (form.target) {
            texture.MakeTarget();
            BindTarget();
        }
        return Store(textures_, freeTextures_, texture);
    }

    void WriteTexture(GpuId id, const PixelRect& part, std::span<const uint8_t> pixels) override {
        Use();
        const GlTexture& texture = Slot(textures_, id);
        if (!texture.name || pixels.size() < BytesOf(texture.form.format, part.width, part.height)) return;
        state_.SelectTexture(texture.name);
        texture.Write(part, pixels);
    }

    void SetSampling(GpuId id, const TextureSampling& sampling) override {
        Use();
        const GlTexture& texture = Slot(textures_, id);
        if (!texture.name) return;
        state_.SelectTexture(texture.name);
        texture.SetSampling(sampling);
    }

    void RefreshMipmaps(GpuId id) override {
        Use();
        const GlTexture& texture = Slot(textures_, id);
        if (!texture.name || !texture.form.mipmaps || AstcBlockSize(texture.form.format)) return;
        state_.SelectTexture(texture.name);
        // Mipmaps are computed from the first level that is drawn, which may not be the one that was written.
        GLint base = 0;
        glGetTexParameteriv(GL_TEXTURE_2D, GL_TEXTURE_BASE_LEVEL, &base);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_BASE_LEVEL, 0);
        glGenerateMipmap(GL_TEXTURE_2D);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_BASE_LEVEL, base);
    }

    void FreeTexture(GpuId id) override {
        Use();
        GlTexture& texture = Slot(textures_, id);
        if (!texture.name) return;
        if (id == target_) {
            target_ = 0;
            glBindFramebuffer(GL_FRAMEBUFFER, 0);
        }
        state_.ForgetTexture(texture.name);
        texture.Free();
        freeTextures_.push_back(id);
    }

    // ---- geometries

    GpuId MakeGeometry() override {
        Use();
        Geometry geometry;
        glGenVertexArrays(1, &geometry.name);
        glGenBuffers(1, &geometry.vertices);
        glGenBuffers(1, &geometry.indices);
        state_.BindGeometry(geometry.name);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, geometry.indices);
        glBindBuffer(GL_ARRAY_BUFFER, instances_);
        for (GLuint i = 0; i < sizeof(Instance) / sizeof(Vec4); ++i) {
            glEnableVertexAttribArray(firstInstanceAttribute + i);
            glVertexAttribPointer(firstInstanceAttribute + i, 4, GL_FLOAT, GL_FALSE, sizeof(Instance),
                                  reinterpret_cast<const void*>(i * sizeof(Vec4)));
            glVertexAttribDivisor(firstInstanceAttribute + i, 1);
        }
        return Store(geometries_, freeGeometries_, geometry);
    }

    // The vertex data isn't interleaved: the buffer holds all positions, then all normals and so on, as the engine
    // stores them.
    void WriteGeometry(GpuId id, const GeometryData& data) override {
        Use();
        const Geometry& geometry = Slot(geometries_, id);
        if (!geometry.name) return;
        size_t floats = 0;
        for (const VertexStream& stream : data.streams)
            if (stream.data) floats += size_t(stream.components) * size_t(data.vertexCount);
        GLenum usage = data.changesOften ? GL_STREAM_DRAW : GL_STATIC_DRAW;
        state_.BindGeometry(geometry.name);
        glBindBuffer(GL_ARRAY_BUFFER, geometry.vertices);
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(floats * sizeof(float)), nullptr, usage);
        size_t offset = 0;
        for (GLuint i = 0; i < data.streams.size(); ++i) {
            const VertexStream& stream = data.streams[i];
            if (!stream.data) {
                glDisableVertexAttribArray(i);
                continue;
            }
            size_t bytes = size_t(stream.components) * size_t(data.vertexCount) * sizeof(float);
            glBufferSubData(GL_ARRAY_BUFFER, GLintptr(offset), GLsizeiptr(bytes), stream.data);
            glEnableVertexAttribArray(i);
            glVertexAttribPointer(i, stream.components, GL_FLOAT, GL_FALSE, 0, reinterpret_cast<const void*>(offset));
            offset += bytes;
        }
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(data.indices.size_bytes()), data.indices.data(), usage);
    }

    void FreeGeometry(GpuId id) override {
        Use();
        Geometry& geometry = Slot(geometries_, id);
        if (!geometry.name) return;
        state_.ForgetGeometry(geometry.name);
        glDeleteVertexArrays(1, &geometry.name);
        const GLuint buffers[] = {geometry.vertices, geometry.indices};
        glDeleteBuffers(2, buffers);
        geometry = {};
        freeGeometries_.push_back(id);
    }

    // ---- programs

    GpuId MakeProgram(const ProgramSource& source, std::string& problem) override {
        Use();
        GlProgram program;
        program.name = GlProgram::Link(source, problem);
        if (!program.name) return 0;
        state_.UseProgram(program.name);
        program.Prepare(source);
        return Store(programs_, freePrograms_, program);
    }

    void FreeProgram(GpuId id) override {
        Use();
        GlProgram& program = Slot(programs_, id);
        if (!program.name) return;
        state_.ForgetProgram(program.name);
        glDeleteProgram(program.name);
        program = {};
        freePrograms_.push_back(id);
    }

    // ---- drawing

    void SetTarget(GpuId id, const PixelRect& viewport) override {
        Use();
        GlTexture& texture = Slot(textures_, id);
        const GLbitfield forgotten = std::exchange(texture.forgotten, 0);
        if (id != target_) {
            LeaveTarget();
            target_ = id;
        }
        if (forgotten) {
            viewport_ = {0, 0, texture.form.width, texture.form.height};
            BindTarget();
            Clear(forgotten & GL_COLOR_BUFFER_BIT ? &Color::black : nullptr, forgotten & GL_DEPTH_BUFFER_BIT);
        }
        viewport_ = viewport;
        BindTarget();
    }

    void Forget(GpuId id, bool color, bool depth) override {
        GlTexture& texture = Slot(textures_, id);
        if (texture.form.format == PixelFormat::Depth) depth = color;  // its depths are its image
        texture.forgotten |= (color ? GL_COLOR_BUFFER_BIT : 0u) | (depth ? GL_DEPTH_BUFFER_BIT : 0u);
    }

    void CopyDepth(GpuId target, GpuId depth) override {
        Use();
        const GlTexture &from = Slot(textures_, target), &to = Slot(textures_, depth);
        if (!from.depth || !to.frame) return;
        const int width = from.form.width, height = from.form.height;
        glBindFramebuffer(GL_READ_FRAMEBUFFER, from.smoothFrame ? from.smoothFrame : from.frame);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to.frame);
        glScissor(0, 0, width, height);
        glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_DEPTH_BUFFER_BIT, GL_NEAREST);
        BindTarget();
    }

    void Clear(const Color* color, bool depth) override {
        Use();
        GLbitfield what = 0;
        if (color) {
            glClearColor(color->r, color->g, color->b, color->a);
            what |= GL_COLOR_BUFFER_BIT;
        }
        if (depth) what |= GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT;
        if (!what) return;
        isUnresolved_ = true;
        glColorMask(true, true, true, true);
        glDepthMask(true);
        glStencilMask(255);
        state_.ForgetMasks();
        glClear(what);
    }

    void SetFrame(std::span<const Vec4> values) override {
        Use();
        glBindBuffer(GL_UNIFORM_BUFFER, frame_);
        glBufferData(GL_UNIFORM_BUFFER, GLsizeiptr(values.size_bytes()), values.data(), GL_STREAM_DRAW);
    }

    void Draw(const DrawCall& call) override {
        Use();
        GlProgram& program = Slot(programs_, call.program);
        const Geometry& geometry = Slot(geometries_, call.geometry);
        if (!program.name || !geometry.name || call.indexCount <= 0) return;
        isUnresolved_ = true;
        state_.UseProgram(program.name);
        state_.Apply(call.state, call.mirrored);
        program.SendMaterial(call.material);
        program.SendObject(call.object);
        if (!call.bones.values.empty() && bonesStamp_ != call.bones.stamp) {
            bonesStamp_ = call.bones.stamp;
            glBindBuffer(GL_UNIFORM_BUFFER, bones_);
            glBufferData(GL_UNIFORM_BUFFER, blockSize, nullptr, GL_STREAM_DRAW);
            glBufferSubData(GL_UNIFORM_BUFFER, 0, GLsizeiptr(call.bones.values.size_bytes()), call.bones.values.data());
        }
        for (size_t i = 0; i < call.textures.size(); ++i) state_.BindTexture(i, Slot(textures_, call.textures[i]).name);
        state_.BindGeometry(geometry.name);
        const void* start = reinterpret_cast<const void*>(size_t(call.firstIndex) * sizeof(int));
        GLenum topology = topologies[int(call.topology)];
        if (call.instances.empty()) {
            glDrawElements(topology, call.indexCount, GL_UNSIGNED_INT, start);
            return;
        }
        glBindBuffer(GL_ARRAY_BUFFER, instances_);
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(call.instances.size_bytes()), call.instances.data(), GL_STREAM_DRAW);
        glDrawElementsInstanced(topology, call.indexCount, GL_UNSIGNED_INT, start, GLsizei(call.instances.size()));
    }

    std::vector<uint8_t> ReadPixels(GpuId id, const PixelRect& part) override {
        Use();
        std::vector<uint8_t> pixels(size_t(part.width) * size_t(part.height) * 4);
        const GlTexture& texture = Slot(textures_, id);
        if (!texture.frame) return pixels;
        Finish();
        glBindFramebuffer(GL_FRAMEBUFFER, texture.frame);
        if (texture.form.format == PixelFormat::RgbaHalf) {
            std::vector<float> floats(pixels.size());
            glReadPixels(part.x, part.y, part.width, part.height, GL_RGBA, GL_FLOAT, floats.data());
            for (size_t i = 0; i < floats.size(); ++i) pixels[i] = uint8_t(Clamp01(floats[i]) * 255 + 0.5f);
        } else {
            glReadPixels(part.x, part.y, part.width, part.height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
        }
        BindTarget();
        CheckErrors();
        return pixels;
    }

    void Present(GpuId id) override {
        Use();
        const GlTexture& texture = Slot(textures_, id);
        LeaveTarget();
        CheckErrors();
        if (!context_->hasScreen()) return AwaitEarlierFrame();
        if (!texture.frame) return;
        glBindFramebuffer(GL_READ_FRAMEBUFFER, texture.frame);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
        glScissor(0, 0, width(), height());
        glBlitFramebuffer(0, 0, texture.form.width, texture.form.height, 0, 0, width(), height(), GL_COLOR_BUFFER_BIT,
                          GL_LINEAR);
        BindTarget();
        context_->Swap();
    }

private:
    struct Geometry {
        GLuint name = 0, vertices = 0, indices = 0;
    };

    void SetUp() {
        Use();
        glGenBuffers(1, &frame_);
        glGenBuffers(1, &bones_);
        glGenBuffers(1, &instances_);
        glBindBufferBase(GL_UNIFORM_BUFFER, GlProgram::frameBlock, frame_);
        glBindBufferBase(GL_UNIFORM_BUFFER, GlProgram::bonesBlock, bones_);
        for (GLuint buffer : {frame_, bones_}) {
            glBindBuffer(GL_UNIFORM_BUFFER, buffer);
            glBufferData(GL_UNIFORM_BUFFER, blockSize, nullptr, GL_STREAM_DRAW);
        }
        Instance one;
        glBindBuffer(GL_ARRAY_BUFFER, instances_);
        glBufferData(GL_ARRAY_BUFFER, sizeof one, &one, GL_STREAM_DRAW);
        // The default colour, for meshes without vertex colours.
        glVertexAttrib4f(GLuint(VertexAttribute::Color), 1, 1, 1, 1);
        glFrontFace(GL_CW);
        glEnable(GL_SCISSOR_TEST);
        glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
        glPixelStorei(GL_PACK_ALIGNMENT, 1);
        std::string version = reinterpret_cast<const char*>(glGetString(GL_VERSION));
        DeviceInfo::graphicsDeviceName = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
        name_ = version.substr(0, version.find(' ', sizeof "OpenGL ES"));
    }

    // A screen limits how many frames wait to be drawn. Without one, a slow driver would accumulate them in memory.
    void AwaitEarlierFrame() {
        std::rotate(waiting_.begin(), waiting_.begin() + 1, waiting_.end());
        if (GLsync earliest = std::exchange(waiting_.back(), glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0))) {
            glClientWaitSync(earliest, GL_SYNC_FLUSH_COMMANDS_BIT, 1'000'000'000);
            glDeleteSync(earliest);
        }
    }

    // Sets up an empty context after the old one was lost. The old resources no longer exist, so nothing is freed.
    void BeginAnew() {
        textures_.clear();
        geometries_.clear();
        programs_.clear();
        for (auto* free : {&freeTextures_, &freeGeometries_, &freePrograms_}) free->clear();
        state_ = {};
        target_ = 0;
        bonesStamp_ = 0;
        active = nullptr;
        SetUp();
        StartGeneration();
    }

    void Use() {
        if (active == this) return;
        context_->Activate();
        active = this;
    }

    void BindTarget() {
        const GlTexture& texture = Slot(textures_, target_);
        glBindFramebuffer(GL_FRAMEBUFFER, texture.smoothFrame ? texture.smoothFrame : texture.frame);
        glViewport(viewport_.x, viewport_.y, viewport_.width, viewport_.height);
        glScissor(viewport_.x, viewport_.y, viewport_.width, viewport_.height);
    }

    // Phones draw into memory on the chip. When another framebuffer is used, they write the buffers to main memory that
    // haven't been invalidated.
    void LeaveTarget() {
        constexpr GLenum color = GL_COLOR_ATTACHMENT0, depth = GL_DEPTH_STENCIL_ATTACHMENT;
        const GLbitfield forgotten = Slot(textures_, target_).forgotten;
        if (forgotten & GL_DEPTH_BUFFER_BIT) glInvalidateFramebuffer(GL_FRAMEBUFFER, 1, &depth);
        if (forgotten & GL_COLOR_BUFFER_BIT) {
            glInvalidateFramebuffer(GL_FRAMEBUFFER, 1, &color);
            isUnresolved_ = false;
        }
        Finish();
        target_ = 0;
    }

    // Resolves the samples of an antialiased target into its texture. Called before another target is set and before
    // the texture is read.
    void Finish() {
        const GlTexture& texture = Slot(textures_, target_);
        if (!std::exchange(isUnresolved_, false) || !texture.smoothColor) return;
        int width = texture.form.width, height = texture.form.height;
        glBindFramebuffer(GL_READ_FRAMEBUFFER, texture.smoothFrame);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, texture.frame);
        glScissor(0, 0, width, height);
        glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
        BindTarget();
    }

    static void CheckErrors() {
        if (GLenum error = glGetError()) LogError("OpenGL reports error {:#x}", error);
    }

    static GlDevice* active;

    std::unique_ptr<GlContext> context_;
    std::string name_;
    std::vector<GlTexture> textures_;
    std::vector<Geometry> geometries_;
    std::vector<GlProgram> programs_;
    std::vector<GpuId> freeTextures_, freeGeometries_, freePrograms_;
    GLuint frame_ = 0, bones_ = 0, instances_ = 0;

    GlState state_;
    GpuId target_ = 0;
    PixelRect viewport_;
    bool isUnresolved_ = false;  // something was drawn into the target after the last Finish
    uint64_t bonesStamp_ = 0;
    std::array<GLsync, 3> waiting_{};  // off screen: the ends of the latest frames, in the driver's queue
};

GlDevice* GlDevice::active = nullptr;

}  // namespace

std::unique_ptr<Device> Device::OffScreen(int width, int height) {
    return std::make_unique<GlDevice>(GlContext::OffScreen(width, height));
}
std::unique_ptr<Device> Device::ForWindow(Window& window) {
    return std::make_unique<GlDevice>(GlContext::ForWindow(window));
}

}  // namespace engine
