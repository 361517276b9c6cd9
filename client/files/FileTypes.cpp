#include "client/files/FileTypes.h"

#include "client/files/BriskJsonConfig.h"
#include "client/files/ConfigHolders.h"
#include "client/files/DataLoader.h"
#include "client/files/DecompressManager.h"
#include "client/files/UnZipHelper.h"

namespace client {

void RegisterFileTypes() {
    Register<AnimationClipList>("ConfigData.AnimationClipList");
    Register<FMTColorTagConfig>("ConfigData.FMTColorTagConfig");
    Register<FMTColorTagConfigData>("ConfigData.FMTColorTagConfigData");
    Register<BriskJsonConfig>("ConfigData.BriskJsonConfig");
    Register<DataLoader>("ConfigData.DataLoader");
    Register<DecompressManager>("FileSystem.Compress.DecompressManager");
    Register<UnZipHelper>("FileSystem.Compress.UnZipHelper");
}

}  // namespace client
