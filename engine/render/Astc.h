// ASTC compresses textures in blocks, which phones draw without decoding them. For other devices they are decoded in
// software. Damaged blocks and HDR colours, which aren't supported, become magenta.
#pragma once

#include "engine/device/Device.h"
#include "engine/render/Image.h"

namespace engine {

// `block` is the width and height of a block in pixels. Throws FormatError if there are too few blocks for the size.
Image DecodeAstc(std::span<const uint8_t> blocks, int width, int height, int block);

// Creates a texture on the device. Compressed pixels are decoded first if the device doesn't support their format.
GpuId MakeReadableTexture(Device& device, TextureForm form, std::span<const uint8_t> pixels);

// A picture as it is packed for phones. One of 2048 x 2048 pixels takes 2.5 MB of the device, not 21 MB.
struct AstcPicture {
    static constexpr PixelFormat format = PixelFormat::Astc6x6;
    // For pictures with sharp edges, such as icons. Takes twice as much.
    static constexpr PixelFormat fine = PixelFormat::Astc4x4;
    TextureForm form;
    std::span<const uint8_t> blocks;  // with those of the mipmaps

    // `isLight`: small errors would be visible, such as in soft shadows of lightmaps and in the shading by normal maps.
    static std::vector<uint8_t> Encode(Image image, PixelFormat format = AstcPicture::format, bool isLight = false);
    // Returns nothing if the file is damaged or has another format.
    static std::optional<AstcPicture> Read(std::span<const uint8_t> file);
};

}  // namespace engine
