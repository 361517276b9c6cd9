// Reads the index of bundles that are preloaded or never unloaded.
#include "client/assets/bundles/AssetbundleProperty.h"
#include "engine/core/Errors.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    using client::AssetbundleProperty;
    try {
        AssetbundleProperty::List list = AssetbundleProperty::Read({data, size});
        if (AssetbundleProperty::Read(AssetbundleProperty::Write(list)) != list) abort();
    } catch (const engine::Failure&) {
    }
    return 0;
}
