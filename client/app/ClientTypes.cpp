#include "client/app/ClientTypes.h"

#include "client/app/AppTypes.h"
#include "client/assets/AssetTypes.h"
#include "client/common/CommonTypes.h"
#include "client/entity/settings/SettingsTypes.h"
#include "client/files/FileTypes.h"

namespace client {

void RegisterClientTypes() {
    RegisterAppTypes();
    RegisterAssetTypes();
    RegisterCommonTypes();
    RegisterEntitySettingsTypes();
    RegisterFileTypes();
}

}  // namespace client
