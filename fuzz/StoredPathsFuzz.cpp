// Stored paths. A damaged file must not make the client allocate more than the file's own size.
#include "client/common/PathRunner.h"
#include "client/files/RawFile.h"
#include "engine/core/Errors.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    using namespace client;
    try {
        RawFile file;
        file.ReadFromBytes(engine::Bytes(data, data + size), "input");
        PathInfomation path;
        path.Read(file);
        if (path.points.size() > size) __builtin_trap();
        if (path.points.size() > 1) PathRunner(path).GetPathPosition(0.3f);
    } catch (const engine::Failure&) {
    }
    return 0;
}
