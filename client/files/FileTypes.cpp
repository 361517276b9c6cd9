#include "client/files/FileTypes.h"

#include "client/files/DecompressManager.h"
#include "client/files/UnZipHelper.h"
#include "engine/core/Type.h"

namespace client {

void RegisterFileTypes() {
    Register<DecompressManager>("FileSystem.Compress.DecompressManager");
    Register<UnZipHelper>("FileSystem.Compress.UnZipHelper");
}

}  // namespace client
