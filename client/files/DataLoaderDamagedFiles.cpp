// Falls back to the built-in copy when the downloaded tables or scripts are damaged.
#include "client/files/DataLoader.h"
#include "client/files/RawDataDictionary.h"
#include "client/frame/config/GamePath.h"
#include "client/frame/config/IFileProcessor.h"
#include "engine/content/Bundle.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"

namespace client {

Bundle* DataLoader::LoadAssetBundleFromFile(const std::string& abName) {
    // Creates the entry if it is absent, so a failed load leaves a null that `ReadData` reports as
    // a bundle that isn't open.
    Ref<Bundle>& place = m_LoadedAssetbundles[abName];
    // The old bundle and its assets are gone before the new copy is opened; pointers to that
    // bundle must not be kept across this call.
    if (place) place->Unload(UnloadAssets::Yes);
    place = LoadAssetBundleFromFile_Impl(abName);
    ++RawDataConfig::bundlesOpened;
    return place.get();
}

Bundle* DataLoader::LoadAssetBundleFromFile_Impl(const std::string& abName) {
    try {
        if (isDownloadedNewest(abName)) {
            if (Bundle* bundle = Bundle::Open(JoinPath(GamePath::writableAssetBundlePath, abName))) return bundle;
            ForgetDownloaded(abName);
        }
    } catch (const std::exception& e) {
        // An exception from the callbacks or from opening ends here, so the built-in copy still
        // gets its turn.
        LogException(e, "LoadAssetBundleFromFile " + abName);
    }
    return GamePath::fileProcessor->LoadEncodeABFromStreamingAssets(abName);
}

bool DataLoader::ForgetDownloaded(const std::string& abName) {
    // The result tells `ReadData` whether reloading is worthwhile.
    if (!forgetDamaged(abName)) return false;
    LogError("{}: the downloaded copy is damaged; the one shipped with the program is used", abName);
    return true;
}

}  // namespace client
