// Interface to the graphics processor, reduced to what the engine needs. It draws into a window, off screen, or
// nowhere.
//
//     auto device = Device::OffScreen(640, 360);     // needs no display; draws in software where it must
//     auto device = Device::ForWindow(window);
//     NullDevice device;                              // counts calls, draws nothing
//
// Textures, geometries and programs are named by numbers; 0 stands for "no resource". Rows of pixels are stored from
// the bottom up, like texture coordinates. All numbers become invalid when `Device::generation` changes, because
// another device has become current or a phone has discarded the graphics context: whoever stores numbers must then
// create the resources again.
#pragma once

#include "engine/math/Color.h"
#include "engine/math/Vec.h"

namespace engine {

class Window;
using GpuId = uint32_t;

enum class PixelFormat : uint8_t {
    Rgba8,
    Rgb8,
    Rgb565,
    Argb4444,
    R8,
    RgbaHalf,
    Depth,
    Astc4x4,
    Astc5x5,
    Astc6x6,
    Astc8x8,
    Astc10x10,
    Astc12x12
};
BOOST_DESCRIBE_ENUM(PixelFormat, Rgba8, Rgb8, Rgb565, Argb4444, R8, RgbaHalf, Depth, Astc4x4, Astc5x5, Astc6x6, Astc8x8,
                    Astc10x10, Astc12x12)
int AstcBlockSize(PixelFormat format);  // side length of a block in pixels; 0 if the format isn't ASTC
size_t BytesOf(PixelFormat format, int width, int height);

enum class TextureWrap : uint8_t { Repeat = 0, Clamp = 1, Mirror = 2 };
BOOST_DESCRIBE_ENUM(TextureWrap, Repeat, Clamp, Mirror)
enum class TextureFilter : uint8_t { Point = 0, Bilinear = 1, Trilinear = 2 };
BOOST_DESCRIBE_ENUM(TextureFilter, Point, Bilinear, Trilinear)

struct TextureSampling {
    TextureWrap wrapU = TextureWrap::Repeat, wrapV = TextureWrap::Repeat;
    TextureFilter filter = TextureFilter::Bilinear;
    // Only for textures with mipmaps: the most samples for surfaces that are seen at a flat angle, and the number of
    // mipmaps that are left out, starting with the largest.
    int anisotropy = 4, halvings = 0;
    bool operator==(const TextureSampling&) const = default;
};

struct TextureForm {
    int width = 1, height = 1;
    PixelFormat format = PixelFormat::Rgba8;
    bool mipmaps = false;
    // A render target, which cameras can draw into. Only for targets: the bits of their depth buffer, and the samples
    // per pixel for antialiasing.
    bool target = false;
    int depthBits = 0, samples = 1;

    TextureForm Halved() const;  // the form of the next mipmap
    size_t bytes() const;        // with all mipmaps, if it has any
};
// Returns how many mipmaps are left out if a texture's size is to be halved this often. Small textures contain patterns
// or tables of colours, which would be lost: no side gets shorter than 32 pixels.
int HalvingsOf(const TextureForm& form, int wanted);

// Vertex inputs of shaders, where they are called aPosition, aNormal, ... Each value is the attribute's location.
enum class VertexAttribute : uint8_t {
    Position,
    Normal,
    Tangent,
    Color,
    Uv1,
    Uv2,
    Uv3,
    Uv4,
    BoneWeights,
    BoneIndices,
    Count
};

struct VertexStream {
    const float* data = nullptr;
    int components = 0;
};
struct GeometryData {
    int vertexCount = 0;
    std::array<VertexStream, size_t(VertexAttribute::Count)> streams{};
    std::span<const int> indices;
    bool changesOften = false;
};

enum class Topology : uint8_t { Triangles, Lines, Points };

// The values are the numbers that materials store as "_ZTest", "_Cull", "_BlendSrc" and "_BlendOp".
enum class DepthTest : uint8_t {
    Off = 0,
    Never = 1,
    Less = 2,
    Equal = 3,
    LessEqual = 4,
    Greater = 5,
    NotEqual = 6,
    GreaterEqual = 7,
    Always = 8
};
enum class CullMode : uint8_t { Off = 0, Front = 1, Back = 2 };
enum class BlendFactor : uint8_t {
    Zero = 0,
    One = 1,
    DstColor = 2,
    SrcColor = 3,
    OneMinusDstColor = 4,
    SrcAlpha = 5,
    OneMinusSrcColor = 6,
    DstAlpha = 7,
    OneMinusDstAlpha = 8,
    SrcAlphaSaturate = 9,
    OneMinusSrcAlpha = 10
};
enum class BlendOp : uint8_t { Add = 0, Subtract = 1, ReverseSubtract = 2, Min = 3, Max = 4 };
enum class StencilOp : uint8_t { Keep = 0, Zero = 1, Replace = 2, Increase = 3, Decrease = 4, Invert = 5 };

struct DrawState {
    CullMode cull = CullMode::Back;
    DepthTest depthTest = DepthTest::LessEqual;
    bool depthWrite = true;
    BlendFactor source = BlendFactor::One, destination = BlendFactor::Zero;
    BlendFactor sourceAlpha = BlendFactor::One, destinationAlpha = BlendFactor::Zero;
    BlendOp blend = BlendOp::Add;
    uint8_t colorMask = 15;  // bit mask: 8 red, 4 green, 2 blue, 1 alpha
    int8_t depthOffset = 0;
    DepthTest stencilTest = DepthTest::Always;
    StencilOp stencilPass = StencilOp::Keep;
    uint8_t stencilValue = 0, stencilReadMask = 255, stencilWriteMask = 255;

    bool operator==(const DrawState&) const = default;
};

// Uniform values for a shader, packed into vectors. Each change of the values gets a new stamp, by which a device
// notices that it has already uploaded them. Stamp 0: always upload.
struct Constants {
    std::span<const Vec4> values;
    uint64_t stamp = 0;
    static uint64_t NextStamp();
};

// One of the copies drawn by an instanced draw call: the first three rows of its matrix, its colour, and a vector that
// the shader may use freely.
struct Instance {
    std::array<Vec4, 3> rows;
    Vec4 color = Vec4::one, vector;
};

struct DrawCall {
    GpuId program = 0, geometry = 0;
    Topology topology = Topology::Triangles;
    bool mirrored = false;  // the object's scale is negative, which reverses the winding of its triangles
    int firstIndex = 0, indexCount = 0;
    DrawState state;
    Constants material, object, bones;
    std::span<const GpuId> textures;      // in the order of ProgramSource::textures
    std::span<const Instance> instances;  // empty: drawn once, without instancing
};

struct PixelRect {
    int x = 0, y = 0, width = 0, height = 0;  // in pixels, from the lower left corner
    bool operator==(const PixelRect&) const = default;
};

struct ProgramSource {
    std::string vertex, fragment;
    std::vector<std::string> textures;  // names of the sampler uniforms
};

class Device {
public:
    static std::unique_ptr<Device> OffScreen(int width, int height);
    static std::unique_ptr<Device> ForWindow(Window& window);
    // Returns the newest device that still exists, or null.
    static Device* current();
    // Changes whenever existing resource numbers become invalid.
    static uint32_t generation();

    virtual ~Device();
    Device(const Device&) = delete;

    virtual std::string interfaceName() const = 0;  // such as "OpenGL ES 3.2"
    virtual int width() const = 0;                  // size of the screen in pixels
    virtual int height() const = 0;
    virtual bool Supports(PixelFormat format, bool asTarget) const = 0;

    // Creates a texture. If `pixels` is empty, its content is undefined. Mipmaps may follow the pixels, the largest first;
    // otherwise the device computes them, which it can't for compressed textures.
    virtual GpuId MakeTexture(const TextureForm& form, std::span<const uint8_t> pixels) = 0;
    virtual void WriteTexture(GpuId texture, const PixelRect& part, std::span<const uint8_t> pixels) = 0;
    virtual void SetSampling(GpuId texture, const TextureSampling& sampling) = 0;
    virtual void RefreshMipmaps(GpuId texture) = 0;
    virtual GpuId MakeGeometry() = 0;
    virtual void WriteGeometry(GpuId geometry, const GeometryData& data) = 0;
    // Compiles and links a shader program. Returns 0 if that fails, with the driver's message in `problem`.
    virtual GpuId MakeProgram(const ProgramSource& source, std::string& problem) = 0;
    virtual void FreeTexture(GpuId texture) = 0;
    virtual void FreeGeometry(GpuId geometry) = 0;
    virtual void FreeProgram(GpuId program) = 0;

    // Sets the texture that the next calls draw into. Leaving an antialiased target resolves its samples into the
    // texture.
    virtual void SetTarget(GpuId texture, const PixelRect& viewport) = 0;
    // Declares that nobody needs the current content of these buffers any more, so that phones don't write it to main
    // memory and read it back. They are cleared, to black, before the texture is set as the target again.
    virtual void Forget(GpuId texture, bool color, bool depth) = 0;
    // Copies the target's depth buffer into `depth`, a texture of the same size with PixelFormat::Depth.
    virtual void CopyDepth(GpuId target, GpuId depth) = 0;
    // Clears only the area of the viewport; a null `color` keeps the colours.
    virtual void Clear(const Color* color, bool depth) = 0;
    // Sets the uniforms that all draw calls of a camera share.
    virtual void SetFrame(std::span<const Vec4> values) = 0;
    virtual void Draw(const DrawCall& call) = 0;

    // Returns RGBA pixels, rows from the bottom up.
    virtual std::vector<uint8_t> ReadPixels(GpuId texture, const PixelRect& part) = 0;
    // Shows the texture on the screen, stretched to the screen's size.
    virtual void Present(GpuId texture) = 0;

protected:
    Device();
    static void StartGeneration();
};

// A device that draws nothing: for programs without graphics, and for measuring the engine's own cost of drawing.
class NullDevice : public Device {
public:
    explicit NullDevice(int width = 1280, int height = 720) : width_(width), height_(height) {}

    int64_t drawCalls = 0, indices = 0, instances = 0, programChanges = 0, targetChanges = 0, clears = 0;
    int alive = 0;  // textures, geometries and programs that haven't been freed yet

    std::string interfaceName() const override { return "none"; }
    int width() const override { return width_; }
    int height() const override { return height_; }
    bool Supports(PixelFormat, bool) const override { return true; }
    GpuId MakeTexture(const TextureForm&, std::span<const uint8_t>) override { return Make(); }
    void WriteTexture(GpuId, const PixelRect&, std::span<const uint8_t>) override {}
    void SetSampling(GpuId, const TextureSampling&) override {}
    void RefreshMipmaps(GpuId) override {}
    GpuId MakeGeometry() override { return Make(); }
    void WriteGeometry(GpuId, const GeometryData&) override {}
    GpuId MakeProgram(const ProgramSource&, std::string&) override { return Make(); }
    void FreeTexture(GpuId) override { --alive; }
    void FreeGeometry(GpuId) override { --alive; }
    void FreeProgram(GpuId) override { --alive; }
    void SetTarget(GpuId, const PixelRect&) override { ++targetChanges; }
    void Forget(GpuId, bool, bool) override {}
    void CopyDepth(GpuId, GpuId) override {}
    void Clear(const Color*, bool) override { ++clears; }
    void SetFrame(std::span<const Vec4>) override {}
    void Draw(const DrawCall& call) override;
    std::vector<uint8_t> ReadPixels(GpuId, const PixelRect& part) override {
        return std::vector<uint8_t>(size_t(part.width) * size_t(part.height) * 4);
    }
    void Present(GpuId) override {}

private:
    GpuId Make() {
        ++alive;
        return ++last_;
    }
    int width_, height_;
    GpuId last_ = 0, program_ = 0;
};

}  // namespace engine
