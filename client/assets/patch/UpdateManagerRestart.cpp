// Which updates require a restart: those with a file that the configuration names in "reboot_bundles" (separated by
// commas). RebootHelper.h describes on which devices the game restarts by itself.
#include "client/assets/patch/UpdateManager.h"
#include "client/frame/config/AppDataModel.h"
#include "engine/core/Lists.h"
#include "engine/text/Text.h"

namespace client {

void UpdateManager::ReadWhatNeedsRestart() {
    m_rebootAssetBundleList = Split(AppDataModel::AppConfig_GetString("reboot_bundles").value_or(""), ',');
    m_IsNeedReboot = false;
}

void UpdateManager::NoteRestart(const std::string& path) {
    if (Contains(m_rebootAssetBundleList, path)) m_IsNeedReboot = true;
}

}  // namespace client
