#include "client/assets/loaders/TextureUtils.h"
#include "engine/core/World.h"

// A header can promise any size: only as many blocks as are there make a picture.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    static engine::World world;
    engine::Strong<engine::Texture> picture;
    if (client::TextureUtils::LoadASTC("fuzz", {data, size}, picture) != bool(picture)) __builtin_trap();
    return 0;
}
