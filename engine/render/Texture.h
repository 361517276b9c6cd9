// Textures for materials, and render textures, which cameras draw into.
//
//     Strong<Texture> icon = Texture::From(DecodeImage(bytes, "icon.png"));
//     Strong<RenderTexture> view = MakeAsset<RenderTexture>(512, 512, 24);
//     camera.SetTargetTexture(view.get());
//
// Textures are uploaded to the device when they are first drawn, but large ones from files already in the frames before.
#pragma once

#include "engine/core/Asset.h"
#include "engine/device/Device.h"
#include "engine/render/Image.h"

namespace engine {

// A resource's id on the GPU device. `id` returns 0 after the device was created anew, since the old ids are invalid
// then.
class GpuHandle {
public:
    GpuId id() const { return generation_ == Device::generation() ? id_ : 0; }
    void Set(GpuId id) {
        id_ = id;
        generation_ = Device::generation();
    }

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
    // Takes over a decoded image together with its file. After the upload, neither stays in memory: `readAgain` returns
    // the file when the pixels are needed, such as for a new device. It is called on any thread, and throws if the file is
    // gone. For a file that the device can draw without decoding it (AstcPicture), the image only has a size.
    using FileReader = std::function<std::vector<uint8_t>()>;
    static Strong<Texture> From(Image image, std::vector<uint8_t> file, FileReader readAgain);

    // Built-in textures, which always exist. `broken` is a conspicuous magenta pattern.
    static Texture& white();
    static Texture& black();
    static Texture& gray();
    static Texture& flatNormal();
    static Texture& broken();
    // Returns a built-in texture by its name: "white", "black", "gray", "normal" or "clear". Any other name returns
    // white.
    static Texture& Plain(std::string_view name);

    int width() const { return form_.width; }
    int height() const { return form_.height; }
    PixelFormat format() const { return form_.format; }
    const TextureSampling& sampling() const { return sampling_; }
    void SetSampling(const TextureSampling& sampling);
    void SetWrap(TextureWrap wrap);
    void SetFilter(TextureFilter filter);

    // Whether the pixels can still be read after the upload to the device. Textures from files decode them again.
    bool readable() const { return readable_; }
    void SetReadable(bool readable) { readable_ = readable; }
    // Replaces a part of the texture. The pixels have the texture's own format, with rows from the bottom up.
    void Write(const PixelRect& part, std::span<const uint8_t> pixels);
    // Returns the texture's pixels. Throws InvalidOperation if they are no longer in memory or aren't RGBA.
    virtual Image Read() const;
    // The pixels in the texture's own format, from the bottom up, then any mipmaps. Empty if they are no longer in memory.
    std::span<const uint8_t> pixels() const { return pixels_; }
    // Returns the pixel nearest to a point between (0, 0) in the lower left corner and (1, 1). Returns nothing if the
    // pixels are no longer in memory or aren't RGBA.
    std::optional<Color> Texel(Vec2 place) const;

    // Textures created from images are halved until neither side is longer than this, in pixels; 0: no limit. A change
    // doesn't affect existing textures.
    static int sizeLimit;

    // How much detail textures are drawn with. Set at the start of each frame, from the values of `Quality`.
    struct Detail {
        int halvings = 0;  // how many times their size is halved
        bool anisotropic = true;
        bool operator==(const Detail&) const = default;
    };
    static void SetDetail(const Detail& detail);
    // Draws the texture in its full size at every quality level, as sprites are.
    void KeepSize();

    // Returns the texture's number on the device, after uploading it at the first call. `changes` grows whenever such a
    // number may have changed.
    GpuId gpu();
    static uint64_t changes;

    BOOST_DESCRIBE_CLASS(Texture, (Asset), (), (), ())

protected:
    void Dispose() override;
    void Free();
    virtual GpuId Make(Device& device);
    TextureForm form_;

private:
    static void Recover();
    void SendSampling();
    void Fetch() const;   // reads the file again unless the texture's content is in memory
    void Unpack() const;  // decodes the file if the pixels aren't in memory
    int Unseen() const;
    bool isOutdated() const { return readAgain_ && leftOut_ != Unseen(); }  // other sizes are seen than the device has
    void Renew();
    static void RenewNext();

    mutable std::vector<uint8_t> pixels_;
    mutable std::vector<uint8_t> file_;  // if it isn't decoded; empty after the upload
    // empty if the texture wasn't made from a file or was changed since then
    mutable FileReader readAgain_;
    int leftOut_ = 0;  // how many of its largest sizes the device doesn't have
    TextureSampling sampling_;
    GpuHandle gpu_;
    bool readable_ = true, keepsSize_ = false;
    Detail detailSeen_;
};

class RenderTexture : public Texture {
public:
    RenderTexture(int width, int height, int depthBits = 0, PixelFormat format = PixelFormat::Rgba8, int samples = 1);

    int depthBits() const { return form_.depthBits; }
    int samples() const { return form_.samples; }
    // Returns a name such as "Rgba8".
    std::string formatName() const;
    static bool Supports(PixelFormat format);
    // Changing the size discards the content.
    void Resize(int width, int height);
    void Release() { Free(); }
    uint64_t drawings = 0;  // grows whenever something is drawn into it
    Image Read() const override;

    // Returns an unused texture of this kind from the pool, or a new one. It returns to the pool by itself when the
    // last Strong to it is gone.
    static Strong<RenderTexture> Temporary(int width, int height, int depthBits = 0,
                                           PixelFormat format = PixelFormat::Rgba8);
    // Frees pooled textures that haven't been used for some frames. Called once per frame.
    static void TidyTemporary();

    BOOST_DESCRIBE_CLASS(RenderTexture, (Texture), (), (), ())

protected:
    GpuId Make(Device& device) override;
};

}  // namespace engine
