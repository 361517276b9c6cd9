/*
 * Feeds the input to the glTF reader, answers its file requests with 64 bytes and accepts Failure.
 */
#include "engine/core/Errors.h"
#include "tools/packing/Gltf.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    try {
        packing::ReadGltf({data, size}, "fuzz", [](const std::string&) { return engine::Bytes(64); });
    } catch (const engine::Failure&) {
    }
    return 0;
}
