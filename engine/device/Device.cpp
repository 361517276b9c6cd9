/*
 * Keeps the stack of existing devices and the generation by which holders of resource numbers
 * notice that these are stale, computes texture sizes, and counts the draw calls of a NullDevice.
 * Creating or destroying a device starts a new generation, since either may change which one is
 * current. The list and both counters are unguarded statics, so calls must not overlap between
 * threads.
 */
#include "engine/device/Device.h"

namespace engine {

static std::vector<Device*> devices;
static uint32_t generationNow = 0;

Device::Device() {
    devices.push_back(this);
    StartGeneration();
}

Device::~Device() {
    std::erase(devices, this);
    StartGeneration();
}

void Device::StartGeneration() {
    ++generationNow;
}
uint32_t Device::generation() {
    return generationNow;
}
Device* Device::current() {
    return devices.empty() ? nullptr : devices.back();
}

// Starts at 1, because stamp 0 means "always upload".
uint64_t Constants::NextStamp() {
    static uint64_t last = 0;
    return ++last;
}

int AstcBlockSize(PixelFormat format) {
    switch (format) {
        case PixelFormat::Astc4x4:
            return 4;
        case PixelFormat::Astc5x5:
            return 5;
        case PixelFormat::Astc6x6:
            return 6;
        case PixelFormat::Astc8x8:
            return 8;
        case PixelFormat::Astc10x10:
            return 10;
        case PixelFormat::Astc12x12:
            return 12;
        default:
            return 0;
    }
}

size_t BytesOf(PixelFormat format, int width, int height) {
    // Partly covered blocks count whole, at 16 bytes each: 10x10 pixels in Astc8x8 take 2 * 2 * 16
    // = 64 bytes.
    if (int block = AstcBlockSize(format))
        return size_t((width + block - 1) / block) * size_t((height + block - 1) / block) * 16;
    size_t pixel = 4;
    switch (format) {
        case PixelFormat::Rgb8:
            pixel = 3;
            break;
        case PixelFormat::Rgb565:
        case PixelFormat::Argb4444:
            pixel = 2;
            break;
        case PixelFormat::R8:
            pixel = 1;
            break;
        case PixelFormat::RgbaHalf:
            pixel = 8;
            break;
        default:
            break;
    }
    return pixel * size_t(width) * size_t(height);
}

TextureForm TextureForm::Halved() const {
    TextureForm half = *this;
    half.width = std::max(1, width / 2);
    half.height = std::max(1, height / 2);
    return half;
}

size_t TextureForm::bytes() const {
    const size_t own = BytesOf(format, width, height);
    // The recursion ends at 1x1: 4x2 in Rgba8 gives 32 + 8 + 4 = 44 bytes.
    return !mipmaps || (width == 1 && height == 1) ? own : own + Halved().bytes();
}

int HalvingsOf(const TextureForm& form, int wanted) {
    constexpr int shortest = 5;  // as a power of two
    // The shorter side decides: for 256x100, ilogb(100) is 6, so one halving at most. A negative
    // `wanted` becomes 0, as clamp needs ordered bounds.
    return std::clamp(std::ilogb(std::min(form.width, form.height)) - shortest, 0, std::max(0, wanted));
}

void NullDevice::Draw(const DrawCall& call) {
    ++drawCalls;
    indices += call.indexCount * std::max<int64_t>(1, std::ssize(call.instances));
    instances += int64_t(call.instances.size());
    programChanges += call.program != program_;
    program_ = call.program;
}

}  // namespace engine
