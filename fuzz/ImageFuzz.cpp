// Decodes images: PNG, JPEG and ASTC blocks.
#include "engine/core/Errors.h"
#include "engine/render/Astc.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    std::span<const uint8_t> bytes(data, size);
    try {
        engine::DecodeImage(bytes);
    } catch (const engine::FormatError&) {
    }
    // An ASTC block always takes 16 bytes, so a shorter input can't hold even one and is not
    // decoded.
    if (size >= 16) engine::DecodeAstc(bytes, 12, 12, 12);
    return 0;
}
