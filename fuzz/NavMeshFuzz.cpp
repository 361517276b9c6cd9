#include "engine/core/Errors.h"
#include "engine/navigation/NavMeshData.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    try {
        engine::NavMeshData::Read({data, size});
    } catch (const engine::Failure&) {
    }
    return 0;
}
