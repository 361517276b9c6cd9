// Decodes ASTC-compressed textures in software, for devices that don't support the format. Damaged blocks and HDR
// colours, which aren't supported, become magenta.
#pragma once

#include "engine/device/Device.h"
#include "engine/render/Image.h"

namespace engine {

// `block` is the width and height of a block in pixels. Throws FormatError if there are too few blocks for the size.
Image DecodeAstc(std::span<const uint8_t> blocks, int width, int height, int block);

// Creates a texture on the device. Compressed pixels are decoded first if the device doesn't support their format.
GpuId MakeReadableTexture(Device& device, TextureForm form, std::span<const uint8_t> pixels);

}  // namespace engine
