/*
 * Opens arbitrary bytes as a bundle, loads its assets and unloads them again.
 */
#include "engine/content/Bundle.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    using namespace engine;
    static World world;
    static bool ready = [] {
        AddContentKinds();
        Log::filter = LogType::Exception;
        return true;
    }();
    // Rejected bytes have to come back as null: no exception is caught here.
    if (Bundle* bundle = ready ? Bundle::Open(Bytes(data, data + size), "fuzz") : nullptr) {
        bundle->LoadAll<Asset>();
        bundle->Unload(UnloadAssets::Yes);
    }
    return 0;
}
