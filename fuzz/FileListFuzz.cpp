// The content server's file list. A list that can be read must survive writing and reading again, and no path may leave
// the bundle folder.
#include "client/assets/patch/AssetBundleInfo.h"
#include "engine/core/Errors.h"
#include "engine/files/Files.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    using namespace client;
    try {
        AssetBundleInfoList list = AssetBundleInfoList::Read({data, size}, "fuzz");
        for (const AssetBundleInfo& entry : list.entries()) {
            try {
                JoinInside("bundles", entry.filePath);
            } catch (const BadArgument&) {
                // only paths without a file name, which consist of dots and slashes, may be rejected
                if (entry.filePath.find_first_not_of("./\\") != std::string::npos) abort();
            }
        }
        if (AssetBundleInfoList::Read(list.Write(), "again").entries() != list.entries()) abort();
    } catch (const Failure&) {
    }
    return 0;
}
