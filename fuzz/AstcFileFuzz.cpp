#include "client/assets/loaders/TextureUtils.h"
#include "engine/core/World.h"

// The header can claim any size; the picture must be limited to the blocks that the file contains.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    static engine::World world;
    engine::Strong<engine::Texture> picture;
    if (client::TextureUtils::LoadASTC("fuzz", {data, size}, picture) != bool(picture)) __builtin_trap();
    return 0;
}
