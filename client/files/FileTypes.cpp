#include "client/files/FileTypes.h"

#include "client/files/BriskJsonConfig.h"
#include "client/files/ConfigHolders.h"
#include "client/files/DataLoader.h"
#include "client/files/DecompressManager.h"
#include "client/files/FileHelper.h"
#include "client/files/RawFile.h"
#include "client/files/UnZipHelper.h"
#include "client/frame/config/AppDataModel_Option.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

void RegisterFileTypes() {
    Register<AnimationClipList>("ConfigData.AnimationClipList");
    Register<FMTColorTagConfig>("ConfigData.FMTColorTagConfig");
    Register<FMTColorTagConfigData>("ConfigData.FMTColorTagConfigData");
    Register<BriskJsonConfig>("ConfigData.BriskJsonConfig");
    Register<DataLoader>("ConfigData.DataLoader");
    Register<DecompressManager>("FileSystem.Compress.DecompressManager");
    Register<UnZipHelper>("FileSystem.Compress.UnZipHelper");
    Register<FileHelper>("FileSystem.FileHelper");
    OfferToScripts<FileHelper>();
    AppDataModel_Option::Offer("FileHelper.isSupportPersistent", FileHelper::isSupportPersistent);
    AppDataModel_Option::Offer("option.RawFile.isCheckKeyCRC", RawFile::s_IsCheckKeyCRC);
}

}  // namespace client
