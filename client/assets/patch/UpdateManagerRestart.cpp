// After which updates the player has to restart the game: those of files that the configuration names, comma by comma,
// in "reboot_bundles". RebootHelper.h tells on which devices the game does that by itself.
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
