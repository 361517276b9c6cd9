#include "client/assets/AssetTypes.h"

#include "client/assets/patch/FileIORequestManager.h"
#include "client/assets/patch/UpdateCacheManager.h"
#include "client/assets/patch/UpdateManager.h"
#include "client/assets/patch/WWWLoader.h"
#include "client/assets/patch/WWWRequest.h"
#include "engine/core/Type.h"

namespace client {

void RegisterAssetTypes() {
    Register<FileIORequestManager>("AssetBundleSystem.FileIORequestManager");
    Register<UpdateCacheManager>("UpdateSystem.UpdateCacheManager");
    Register<UpdateManager>("UpdateSystem.UpdateManager");
    Register<WWWLoader>("UpdateSystem.WWWLoader");
    Register<WWWRequest>("UpdateSystem.WWWRequest");
    Register<WWWRequest_BISystem>("UpdateSystem.WWWRequest_BISystem");
}

}  // namespace client
