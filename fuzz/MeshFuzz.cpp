/*
 * Parses the input as mesh data and, if that succeeds, serializes it again.
 */
#include "engine/content/MeshData.h"
#include "engine/core/Errors.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    try {
        engine::MeshData::Read({data, size}).Write();
    } catch (const engine::Failure&) {
    }
    return 0;
}
