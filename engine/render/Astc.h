// Textures compressed in ASTC, taken apart in software for devices that can't read them. Blocks in which only brighter
// colours than white make sense, and broken ones, come out in magenta.
#pragma once

#include "engine/device/Device.h"
#include "engine/render/Image.h"

namespace engine {

// `block`: pixels on each side of a block. Throws FormatError when the blocks are too few.
Image DecodeAstc(std::span<const uint8_t> blocks, int width, int height, int block);

// A new texture on the device, unpacked for one that can't read the format.
GpuId MakeReadableTexture(Device& device, TextureForm form, std::span<const uint8_t> pixels);

}  // namespace engine
