#include "client/assets/bundles/ReleaseAssetController.h"

#include "client/assets/pools/PoolManager.h"
#include "client/frame/device/PhoneNativeHelper.h"

namespace client {

float AssetClearController::GetSystemRemainMemory() {
    return float(PhoneNativeHelperManager::Instance().GetRAMFreeSpace()) / 1048576;
}

void AssetClearController::ClearAssetImmediate(bool cullSelf, const std::vector<std::string>& cullSelfPoolNames) {
    PoolManager::ForceClearDespawned(cullSelf, cullSelfPoolNames);
    if (ReleaseAssetController* controller = ReleaseAssetController::Instance())
        controller->ReleaseAssetAction();
    else
        ReleaseAssetController::UnloadUnusedAssets();
}

}  // namespace client
