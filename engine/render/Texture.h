// Pictures for materials, and pictures that cameras draw into.
//
//     Strong<Texture> icon = Texture::From(DecodeImage(bytes, "icon.png"));
//     Strong<RenderTexture> view = MakeAsset<RenderTexture>(512, 512, 24);
//     camera.SetTargetTexture(view.get());
//
// They reach the device when they are first drawn.
#pragma once

#include "engine/core/Asset.h"
#include "engine/device/Device.h"
#include "engine/render/Image.h"

namespace engine {

// A number of the device, and of which device: another generation makes it void.
class GpuHandle {
public:
    GpuId id() const { return generation_ == Device::generation() ? id_ : 0; }
    void Set(GpuId id) { id_ = id, generation_ = Device::generation(); }

private:
    GpuId id_ = 0;
    uint32_t generation_ = 0;
};

class Texture : public Asset {
public:
    Texture(int width, int height, PixelFormat format = PixelFormat::Rgba8, bool mipmaps = false);
    ~Texture() override;
    static Strong<Texture> From(const Image& image, bool mipmaps = true);
    static Strong<Texture> From(PixelFormat format, int width, int height, std::vector<uint8_t> pixels);

    // Plain ones that always exist. `broken` can't be overlooked.
    static Texture& white();
    static Texture& black();
    static Texture& gray();
    static Texture& flatNormal();
    static Texture& broken();
    // "white", "black", "gray", "normal", "clear".
    static Texture& Plain(std::string_view name);

    int width() const { return form_.width; }
    int height() const { return form_.height; }
    PixelFormat format() const { return form_.format; }
    const TextureSampling& sampling() const { return sampling_; }
    void SetSampling(const TextureSampling& sampling);
    void SetWrap(TextureWrap wrap);
    void SetFilter(TextureFilter filter);

    // A readable texture keeps its pixels in memory after the device has them.
    bool readable() const { return readable_; }
    void SetReadable(bool readable) { readable_ = readable; }
    // Replaces a part, whose rows run from the bottom up in this texture's format.
    void Write(const PixelRect& part, std::span<const uint8_t> pixels);
    // Throws InvalidOperation when the pixels are gone.
    virtual Image Read() const;
    // The nearest one, from (0, 0) in the lower left to (1, 1). None when the pixels are gone or packed.
    std::optional<Color> Texel(Vec2 place) const;

    // Textures made from images from now on are halved until no side is longer; 0: no limit.
    static int sizeLimit;

    // For who draws: its number on the device, made on first use. Grows `changes` whenever one may have changed.
    GpuId gpu();
    static uint64_t changes;

    BOOST_DESCRIBE_CLASS(Texture, (Asset), (), (), ())

protected:
    void Dispose() override;
    void Free();
    virtual GpuId Make(Device& device);
    TextureForm form_;

private:
    std::vector<uint8_t> pixels_;
    TextureSampling sampling_;
    GpuHandle gpu_;
    bool readable_ = true;
};

class RenderTexture : public Texture {
public:
    RenderTexture(int width, int height, int depthBits = 0, PixelFormat format = PixelFormat::Rgba8, int samples = 1);

    int depthBits() const { return form_.depthBits; }
    int samples() const { return form_.samples; }
    // "Rgba8", "Rgb565", ...
    std::string formatName() const;
    static bool Supports(PixelFormat format);
    // Another size empties it.
    void Resize(int width, int height);
    void Release() { Free(); }
    uint64_t drawings = 0;  // grows with everything that is drawn into it
    Image Read() const override;

    // One of this kind that nobody holds, else a new one. It goes back by itself when the last Strong to it ends.
    static Strong<RenderTexture> Temporary(int width, int height, int depthBits = 0,
                                           PixelFormat format = PixelFormat::Rgba8);
    // Drops temporary ones that were not used lately. Called once a frame.
    static void TidyTemporary();

    BOOST_DESCRIBE_CLASS(RenderTexture, (Texture), (), (), ())

protected:
    GpuId Make(Device& device) override;
};

}  // namespace engine
