// The device in OpenGL ES 3.0.
#include <epoxy/gl.h>

#include "engine/core/Log.h"
#include "engine/device/Device.h"
#include "engine/device/GlContext.h"
#include "engine/platform/DeviceInfo.h"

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
            return {GL_DEPTH_COMPONENT24, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT};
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

constexpr GLenum compares[] = {GL_ALWAYS,  GL_NEVER,    GL_LESS,   GL_EQUAL, GL_LEQUAL,
                               GL_GREATER, GL_NOTEQUAL, GL_GEQUAL, GL_ALWAYS};
constexpr GLenum factors[] = {GL_ZERO,
                              GL_ONE,
                              GL_DST_COLOR,
                              GL_SRC_COLOR,
                              GL_ONE_MINUS_DST_COLOR,
                              GL_SRC_ALPHA,
                              GL_ONE_MINUS_SRC_COLOR,
                              GL_DST_ALPHA,
                              GL_ONE_MINUS_DST_ALPHA,
                              GL_SRC_ALPHA_SATURATE,
                              GL_ONE_MINUS_SRC_ALPHA};
constexpr GLenum blends[] = {GL_FUNC_ADD, GL_FUNC_SUBTRACT, GL_FUNC_REVERSE_SUBTRACT, GL_MIN, GL_MAX};
constexpr GLenum stencilOps[] = {GL_KEEP, GL_ZERO, GL_REPLACE, GL_INCR, GL_DECR, GL_INVERT};
constexpr GLenum topologies[] = {GL_TRIANGLES, GL_LINES, GL_POINTS};
constexpr GLuint frameBlock = 0, bonesBlock = 1;
constexpr GLuint firstInstanceAttribute = GLuint(VertexAttribute::Count);

template <class T>
T& Slot(std::vector<T>& list, GpuId id) {
    if (list.empty()) list.emplace_back();  // number 0 is none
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
        Use();
        glGenBuffers(1, &frame_);
        glGenBuffers(1, &bones_);
        glGenBuffers(1, &instances_);
        glBindBufferBase(GL_UNIFORM_BUFFER, frameBlock, frame_);
        glBindBufferBase(GL_UNIFORM_BUFFER, bonesBlock, bones_);
        Instance one;
        glBindBuffer(GL_ARRAY_BUFFER, instances_);
        glBufferData(GL_ARRAY_BUFFER, sizeof one, &one, GL_STREAM_DRAW);
        glVertexAttrib4f(GLuint(VertexAttribute::Color), 1, 1, 1, 1);  // what meshes without colours have
        glFrontFace(GL_CW);
        glEnable(GL_SCISSOR_TEST);
        glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
        glPixelStorei(GL_PACK_ALIGNMENT, 1);
        std::string version = reinterpret_cast<const char*>(glGetString(GL_VERSION));
        DeviceInfo::graphicsDeviceName = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
        name_ = version.substr(0, version.find(' ', sizeof "OpenGL ES"));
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
        Texture texture;
        texture.form = form;
        glGenTextures(1, &texture.name);
        Bind(0, texture.name);
        GlFormat format = FormatOf(form.format);
        const void* data = pixels.empty() ? nullptr : pixels.data();
        if (!pixels.empty() && pixels.size() < BytesOf(form.format, form.width, form.height)) data = nullptr;
        if (AstcBlockSize(form.format))
            glCompressedTexImage2D(GL_TEXTURE_2D, 0, format.inner, form.width, form.height, 0,
                                   GLsizei(BytesOf(form.format, form.width, form.height)), data);
        else
            glTexImage2D(GL_TEXTURE_2D, 0, GLint(format.inner), form.width, form.height, 0, format.outer, format.type,
                         data);
        if (form.mipmaps && data && !AstcBlockSize(form.format)) glGenerateMipmap(GL_TEXTURE_2D);
        if (form.target) MakeTarget(texture);
        GpuId id = Store(textures_, freeTextures_, texture);
        SetSampling(id, {});
        return id;
    }

    void WriteTexture(GpuId id, const PixelRect& part, std::span<const uint8_t> pixels) override {
        Use();
        const Texture& texture = Slot(textures_, id);
        if (!texture.name || pixels.size() < BytesOf(texture.form.format, part.width, part.height)) return;
        Bind(0, texture.name);
        GlFormat format = FormatOf(texture.form.format);
        if (AstcBlockSize(texture.form.format))
            glCompressedTexSubImage2D(GL_TEXTURE_2D, 0, part.x, part.y, part.width, part.height, format.inner,
                                      GLsizei(BytesOf(texture.form.format, part.width, part.height)), pixels.data());
        else
            glTexSubImage2D(GL_TEXTURE_2D, 0, part.x, part.y, part.width, part.height, format.outer, format.type,
                            pixels.data());
    }

    void SetSampling(GpuId id, const TextureSampling& sampling) override {
        Use();
        const Texture& texture = Slot(textures_, id);
        if (!texture.name) return;
        constexpr GLint wraps[] = {GL_REPEAT, GL_CLAMP_TO_EDGE, GL_MIRRORED_REPEAT};
        bool levels = texture.form.mipmaps && !AstcBlockSize(texture.form.format);
        GLint magnify = sampling.filter == TextureFilter::Point || texture.form.format == PixelFormat::Depth
                            ? GL_NEAREST
                            : GL_LINEAR;
        GLint shrink = magnify;
        if (levels)
            shrink = sampling.filter == TextureFilter::Point       ? GL_NEAREST_MIPMAP_NEAREST
                     : sampling.filter == TextureFilter::Trilinear ? GL_LINEAR_MIPMAP_LINEAR
                                                                   : GL_LINEAR_MIPMAP_NEAREST;
        Bind(0, texture.name);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wraps[int(sampling.wrapU)]);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wraps[int(sampling.wrapV)]);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, magnify);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, shrink);
        if (sampling.anisotropy > 1 && epoxy_has_gl_extension("GL_EXT_texture_filter_anisotropic"))
            glTexParameterf(GL_TEXTURE_2D, GL_TEXTURE_MAX_ANISOTROPY_EXT, float(sampling.anisotropy));
    }

    void RefreshMipmaps(GpuId id) override {
        Use();
        const Texture& texture = Slot(textures_, id);
        if (!texture.name || !texture.form.mipmaps || AstcBlockSize(texture.form.format)) return;
        Bind(0, texture.name);
        glGenerateMipmap(GL_TEXTURE_2D);
    }

    void FreeTexture(GpuId id) override {
        Use();
        Texture& texture = Slot(textures_, id);
        if (!texture.name) return;
        if (id == target_) {
            target_ = 0;
            glBindFramebuffer(GL_FRAMEBUFFER, 0);
        }
        std::replace(bound_.begin(), bound_.end(), texture.name, 0u);
        const GLuint frames[] = {texture.frame, texture.smoothFrame};
        const GLuint buffers[] = {texture.depth, texture.smoothColor};
        glDeleteFramebuffers(2, frames);
        glDeleteRenderbuffers(2, buffers);
        glDeleteTextures(1, &texture.name);
        texture = {};
        freeTextures_.push_back(id);
    }

    // ---- geometries

    GpuId MakeGeometry() override {
        Use();
        Geometry geometry;
        glGenVertexArrays(1, &geometry.name);
        glGenBuffers(1, &geometry.vertices);
        glGenBuffers(1, &geometry.indices);
        BindGeometry(geometry.name);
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

    // Each kind of data lies in one piece behind the other, as the engine keeps it: nothing is woven together.
    void WriteGeometry(GpuId id, const GeometryData& data) override {
        Use();
        const Geometry& geometry = Slot(geometries_, id);
        if (!geometry.name) return;
        size_t floats = 0;
        for (const VertexStream& stream : data.streams)
            if (stream.data) floats += size_t(stream.components) * size_t(data.vertexCount);
        GLenum usage = data.changesOften ? GL_STREAM_DRAW : GL_STATIC_DRAW;
        BindGeometry(geometry.name);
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
        if (boundGeometry_ == geometry.name) boundGeometry_ = 0;
        glDeleteVertexArrays(1, &geometry.name);
        const GLuint buffers[] = {geometry.vertices, geometry.indices};
        glDeleteBuffers(2, buffers);
        geometry = {};
        freeGeometries_.push_back(id);
    }

    // ---- programs

    GpuId MakeProgram(const ProgramSource& source, std::string& problem) override {
        Use();
        GLuint vertex = Compile(GL_VERTEX_SHADER, source.vertex, problem);
        GLuint fragment = vertex ? Compile(GL_FRAGMENT_SHADER, source.fragment, problem) : 0;
        if (!fragment) {
            glDeleteShader(vertex);
            return 0;
        }
        Program program;
        program.name = glCreateProgram();
        glAttachShader(program.name, vertex);
        glAttachShader(program.name, fragment);
        glLinkProgram(program.name);
        glDeleteShader(vertex);
        glDeleteShader(fragment);
        GLint linked = 0;
        glGetProgramiv(program.name, GL_LINK_STATUS, &linked);
        if (!linked) {
            char text[1024] = "";
            glGetProgramInfoLog(program.name, sizeof text, nullptr, text);
            problem = text;
            glDeleteProgram(program.name);
            return 0;
        }
        UseProgram(program.name);
        program.material = glGetUniformLocation(program.name, "_Material");
        program.object = glGetUniformLocation(program.name, "_Object");
        program.materialSize = SizeOf(program.name, "_Material");
        program.objectSize = SizeOf(program.name, "_Object");
        for (auto [block, index] : {std::pair("Frame", frameBlock), std::pair("Bones", bonesBlock)})
            if (GLuint found = glGetUniformBlockIndex(program.name, block); found != GL_INVALID_INDEX)
                glUniformBlockBinding(program.name, found, index);
        for (size_t i = 0; i < source.textures.size(); ++i)
            glUniform1i(glGetUniformLocation(program.name, source.textures[i].c_str()), GLint(i));
        return Store(programs_, freePrograms_, program);
    }

    void FreeProgram(GpuId id) override {
        Use();
        Program& program = Slot(programs_, id);
        if (!program.name) return;
        if (usedProgram_ == program.name) UseProgram(0);
        glDeleteProgram(program.name);
        program = {};
        freePrograms_.push_back(id);
    }

    // ---- drawing

    void SetTarget(GpuId id, const PixelRect& viewport) override {
        Use();
        if (id != target_) {
            Finish();
            target_ = id;
        }
        viewport_ = viewport;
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
        glColorMask(true, true, true, true);
        glDepthMask(true);
        glStencilMask(255);
        stateKnown_ = false;
        glClear(what);
    }

    void SetFrame(std::span<const Vec4> values) override {
        Use();
        glBindBuffer(GL_UNIFORM_BUFFER, frame_);
        glBufferData(GL_UNIFORM_BUFFER, GLsizeiptr(values.size_bytes()), values.data(), GL_STREAM_DRAW);
    }

    void Draw(const DrawCall& call) override {
        Use();
        Program& program = Slot(programs_, call.program);
        const Geometry& geometry = Slot(geometries_, call.geometry);
        if (!program.name || !geometry.name || call.indexCount <= 0) return;
        UseProgram(program.name);
        Apply(call.state, call.mirrored);
        Send(program.material, program.materialSize, program.materialStamp, call.material);
        Send(program.object, program.objectSize, program.objectStamp, call.object);
        if (!call.bones.values.empty() && bonesStamp_ != call.bones.stamp) {
            bonesStamp_ = call.bones.stamp;
            glBindBuffer(GL_UNIFORM_BUFFER, bones_);
            glBufferData(GL_UNIFORM_BUFFER, GLsizeiptr(call.bones.values.size_bytes()), call.bones.values.data(),
                         GL_STREAM_DRAW);
        }
        for (size_t i = 0; i < call.textures.size(); ++i) Bind(i, Slot(textures_, call.textures[i]).name);
        BindGeometry(geometry.name);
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
        const Texture& texture = Slot(textures_, id);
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
        const Texture& texture = Slot(textures_, id);
        Finish();
        CheckErrors();
        if (!context_->hasScreen() || !texture.frame) return;
        glBindFramebuffer(GL_READ_FRAMEBUFFER, texture.frame);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
        glScissor(0, 0, width(), height());
        glBlitFramebuffer(0, 0, texture.form.width, texture.form.height, 0, 0, width(), height(), GL_COLOR_BUFFER_BIT,
                          GL_LINEAR);
        BindTarget();
        context_->Swap();
    }

private:
    struct Texture {
        GLuint name = 0, frame = 0, depth = 0;
        GLuint smoothFrame = 0, smoothColor = 0;  // where a smoothed target is drawn; `frame` gets the finished picture
        TextureForm form;
    };
    struct Geometry {
        GLuint name = 0, vertices = 0, indices = 0;
    };
    struct Program {
        GLuint name = 0;
        GLint material = -1, object = -1;
        int materialSize = 0, objectSize = 0;
        uint64_t materialStamp = 0, objectStamp = 0;
    };

    void Use() {
        if (active == this) return;
        context_->Activate();
        active = this;
    }

    static GLuint Compile(GLenum kind, const std::string& source, std::string& problem) {
        GLuint shader = glCreateShader(kind);
        const char* text = source.c_str();
        glShaderSource(shader, 1, &text, nullptr);
        glCompileShader(shader);
        GLint compiled = 0;
        glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
        if (compiled) return shader;
        char log[1024] = "";
        glGetShaderInfoLog(shader, sizeof log, nullptr, log);
        problem = log;
        glDeleteShader(shader);
        return 0;
    }

    static int SizeOf(GLuint program, const char* name) {
        GLuint index = GL_INVALID_INDEX;
        glGetUniformIndices(program, 1, &name, &index);
        GLint size = 0;
        if (index != GL_INVALID_INDEX) glGetActiveUniformsiv(program, 1, &index, GL_UNIFORM_SIZE, &size);
        return size;
    }

    static void Send(GLint place, int size, uint64_t& known, const Constants& constants) {
        if (place < 0 || constants.values.empty() || (constants.stamp && known == constants.stamp)) return;
        known = constants.stamp;
        glUniform4fv(place, std::min(size, int(constants.values.size())), &constants.values[0].x);
    }

    void MakeTarget(Texture& texture) {
        const TextureForm& form = texture.form;
        glGenFramebuffers(1, &texture.frame);
        glBindFramebuffer(GL_FRAMEBUFFER, texture.frame);
        GLenum place = form.format == PixelFormat::Depth ? GL_DEPTH_ATTACHMENT : GL_COLOR_ATTACHMENT0;
        glFramebufferTexture2D(GL_FRAMEBUFFER, place, GL_TEXTURE_2D, texture.name, 0);
        GLint most = 1;
        glGetIntegerv(GL_MAX_SAMPLES, &most);
        int samples = form.format == PixelFormat::Depth ? 1 : std::min(form.samples, most);
        if (samples > 1) {
            glGenFramebuffers(1, &texture.smoothFrame);
            glBindFramebuffer(GL_FRAMEBUFFER, texture.smoothFrame);
            texture.smoothColor = AddBuffer(GL_COLOR_ATTACHMENT0, FormatOf(form.format).inner, samples, form);
        }
        if (form.depthBits > 0 && form.format != PixelFormat::Depth)
            texture.depth = AddBuffer(GL_DEPTH_STENCIL_ATTACHMENT, GL_DEPTH24_STENCIL8, samples, form);
        if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
            LogError("a target of {} x {} in the format {} can't be drawn into", form.width, form.height,
                     int(form.format));
        BindTarget();
    }

    static GLuint AddBuffer(GLenum place, GLenum format, int samples, const TextureForm& form) {
        GLuint buffer = 0;
        glGenRenderbuffers(1, &buffer);
        glBindRenderbuffer(GL_RENDERBUFFER, buffer);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples > 1 ? samples : 0, format, form.width, form.height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer);
        return buffer;
    }

    void BindTarget() {
        const Texture& texture = Slot(textures_, target_);
        glBindFramebuffer(GL_FRAMEBUFFER, texture.smoothFrame ? texture.smoothFrame : texture.frame);
        glViewport(viewport_.x, viewport_.y, viewport_.width, viewport_.height);
        glScissor(viewport_.x, viewport_.y, viewport_.width, viewport_.height);
    }

    // A smoothed picture becomes an ordinary texture when its target is left or read.
    void Finish() {
        const Texture& texture = Slot(textures_, target_);
        if (!texture.smoothFrame) return;
        int width = texture.form.width, height = texture.form.height;
        glBindFramebuffer(GL_READ_FRAMEBUFFER, texture.smoothFrame);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, texture.frame);
        glScissor(0, 0, width, height);
        glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
        BindTarget();
    }

    void UseProgram(GLuint name) {
        if (usedProgram_ == name) return;
        usedProgram_ = name;
        glUseProgram(name);
    }
    void BindGeometry(GLuint name) {
        if (boundGeometry_ == name) return;
        boundGeometry_ = name;
        glBindVertexArray(name);
    }
    void Bind(size_t unit, GLuint texture) {
        if (unit >= bound_.size() || (bound_[unit] == texture && texture)) return;
        bound_[unit] = texture;
        glActiveTexture(GLenum(GL_TEXTURE0 + unit));
        glBindTexture(GL_TEXTURE_2D, texture);
    }

    static void Switch(GLenum what, bool on) { on ? glEnable(what) : glDisable(what); }

    void Apply(const DrawState& state, bool mirrored) {
        if (mirrored != mirrored_) {
            mirrored_ = mirrored;
            glFrontFace(mirrored ? GL_CCW : GL_CW);
        }
        if (stateKnown_ && state == state_) return;
        state_ = state;
        stateKnown_ = true;
        Switch(GL_CULL_FACE, state.cull != CullMode::Off);
        if (state.cull != CullMode::Off) glCullFace(state.cull == CullMode::Front ? GL_FRONT : GL_BACK);
        Switch(GL_DEPTH_TEST, state.depthTest != DepthTest::Off || state.depthWrite);
        glDepthFunc(compares[int(state.depthTest)]);
        glDepthMask(state.depthWrite);
        bool blend = !(state.source == BlendFactor::One && state.destination == BlendFactor::Zero &&
                       state.blend == BlendOp::Add);
        Switch(GL_BLEND, blend);
        glBlendFuncSeparate(factors[int(state.source)], factors[int(state.destination)],
                            factors[int(state.sourceAlpha)], factors[int(state.destinationAlpha)]);
        glBlendEquation(blends[int(state.blend)]);
        glColorMask(state.colorMask & 8, state.colorMask & 4, state.colorMask & 2, state.colorMask & 1);
        Switch(GL_POLYGON_OFFSET_FILL, state.depthOffset != 0);
        glPolygonOffset(state.depthOffset, state.depthOffset);
        Switch(GL_STENCIL_TEST, state.stencilTest != DepthTest::Always || state.stencilPass != StencilOp::Keep);
        glStencilFunc(compares[int(state.stencilTest)], state.stencilValue, state.stencilReadMask);
        glStencilOp(GL_KEEP, GL_KEEP, stencilOps[int(state.stencilPass)]);
        glStencilMask(state.stencilWriteMask);
    }

    static void CheckErrors() {
        if (GLenum error = glGetError()) LogError("OpenGL reports error {:#x}", error);
    }

    static GlDevice* active;

    std::unique_ptr<GlContext> context_;
    std::string name_;
    std::vector<Texture> textures_;
    std::vector<Geometry> geometries_;
    std::vector<Program> programs_;
    std::vector<GpuId> freeTextures_, freeGeometries_, freePrograms_;
    GLuint frame_ = 0, bones_ = 0, instances_ = 0;

    // What OpenGL is set to, so that nothing is set twice.
    GpuId target_ = 0;
    PixelRect viewport_;
    GLuint usedProgram_ = 0, boundGeometry_ = 0;
    std::array<GLuint, 16> bound_{};
    DrawState state_;
    uint64_t bonesStamp_ = 0;
    bool stateKnown_ = false, mirrored_ = false;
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
