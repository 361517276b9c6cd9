// Unpacks arbitrary bytes as zip archives and gzip streams.
#include "engine/core/Errors.h"
#include "engine/files/Files.h"
#include "engine/files/Gzip.h"
#include "engine/files/ZipReader.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    using namespace engine;
    // Both formats get the same bytes in separate try blocks, so a rejected gzip stream doesn't
    // keep the zip reader from running.
    try {
        Gunzip({data, size}, 1 << 20);
    } catch (const Failure&) {
    }
    try {
        ZipReader zip = ZipReader::FromMemory(Bytes(data, data + size));
        for (size_t i = 0; i < zip.entries().size(); ++i) {
            try {
                fs::path target = JoinInside("/out", zip.entries()[i].name);
                // The slash at the end matters: "/outer/x" would pass a comparison with "/out".
                if (!target.lexically_normal().string().starts_with("/out/")) std::abort();
                zip.Read(i);
            } catch (const Failure&) {
            }
        }
    } catch (const Failure&) {
    }
    return 0;
}
