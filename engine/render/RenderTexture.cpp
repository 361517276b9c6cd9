// Render textures. Temporary ones come from a pool, and are freed after some frames without use.
#include "engine/core/Time.h"
#include "engine/render/Painter.h"
#include "engine/render/Texture.h"

namespace engine {

static void ResetSampling(RenderTexture& texture) {
    const bool isDepth = texture.format() == PixelFormat::Depth;
    texture.SetSampling({.wrapU = TextureWrap::Clamp,
                         .wrapV = TextureWrap::Clamp,
                         .filter = isDepth ? TextureFilter::Point : TextureFilter::Bilinear});
}

RenderTexture::RenderTexture(int width, int height, int depthBits, PixelFormat format, int samples)
    : Texture(width, height, format) {
    form_.target = true;
    form_.depthBits = depthBits;
    form_.samples = samples;
    ResetSampling(*this);
}

GpuId RenderTexture::Make(Device& device) {
    TextureForm form = form_;
    if (!device.Supports(form.format, true)) form.format = PixelFormat::Rgba8;
    return device.MakeTexture(form, {});
}

bool RenderTexture::Supports(PixelFormat format) {
    return Device::current() && Device::current()->Supports(format, true);
}

std::string RenderTexture::formatName() const {
    return boost::describe::enum_to_string(format(), "unknown");
}

void RenderTexture::Resize(int width, int height) {
    if (width == this->width() && height == this->height()) return;
    Free();
    form_.width = std::max(1, width);
    form_.height = std::max(1, height);
}

Image RenderTexture::Read() const {
    Image image(width(), height());
    if (Device* device = Device::current())
        image.pixels = device->ReadPixels(const_cast<RenderTexture*>(this)->gpu(), {0, 0, width(), height()});
    return image;
}

struct Pooled {
    Strong<RenderTexture> texture;
    int lastUse;
};
static std::vector<Pooled>& pool() {
    static auto* pool = new std::vector<Pooled>;
    return *pool;
}

Strong<RenderTexture> RenderTexture::Temporary(int width, int height, int depthBits, PixelFormat format) {
    for (Pooled& each : pool()) {
        RenderTexture* texture = each.texture.get();
        if (!texture || texture->strongCount() > 1 || texture->width() != width || texture->height() != height ||
            texture->depthBits() != depthBits || texture->format() != format)
            continue;
        each.lastUse = Time::frameCount();
        ResetSampling(*texture);
        Painter::Forget(*texture, true, true);
        return each.texture;
    }
    Pooled fresh{MakeAsset<RenderTexture>(width, height, depthBits, format), Time::frameCount()};
    fresh.texture->SetName(fmt::format("temporary {} x {}", width, height));
    return pool().emplace_back(std::move(fresh)).texture;
}

void RenderTexture::TidyTemporary() {
    constexpr int keepFrames = 10;
    for (Pooled& each : pool())
        if (each.texture.held()->strongCount() > 1) each.lastUse = Time::frameCount();
    std::erase_if(pool(),
                  [](const Pooled& each) { return !each.texture || Time::frameCount() - each.lastUse > keepFrames; });
}

}  // namespace engine
