// After which updates the player has to restart the game: those of files that the configuration names, comma by comma,
// in "reboot_bundles". And on which devices the game ends by itself for that, or starts anew.
#include "client/assets/patch/RebootHelper.h"
#include "client/assets/patch/UpdateManager.h"
#include "client/frame/MsgDispatcher.h"
#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/CSTRING.h"
#include "client/frame/log/GameLogger.h"
#include "engine/core/Lists.h"
#include "engine/core/MainThread.h"
#include "engine/core/World.h"
#include "engine/platform/Platform.h"
#include "engine/text/Text.h"

namespace client {

void UpdateManager::ReadWhatNeedsRestart() {
    m_rebootAssetBundleList = Split(AppDataModel::AppConfig_GetString("reboot_bundles").value_or(""), ',');
    m_IsNeedReboot = false;
}

void UpdateManager::NoteRestart(const std::string& path) {
    if (Contains(m_rebootAssetBundleList, path)) m_IsNeedReboot = true;
}

void RebootHelper::Reboot() {
    // Scripts ask for it, and their state must outlive the call.
    auto quit = [] { MainThread::Post([] { World::current().Quit(); }); };
    switch (Platform::kind) {
        case PlatformKind::WindowsPlayer:
            MsgDispatcher::SendMessage(GlobalEventType::EVT_SEND_CLOSE_PC);
            restartAsked = true;
            return quit();
        case PlatformKind::IPhonePlayer:
        case PlatformKind::Android:
            return quit();
        default:
            GameLogger::ShowNotify(CSTRING::GET_CN(BuiltInText::PleaseRestart));
    }
}

}  // namespace client
