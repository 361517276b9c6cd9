#include "client/assets/patch/RebootHelper.h"

#include "client/frame/MsgDispatcher.h"
#include "client/frame/config/CSTRING.h"
#include "client/frame/log/GameLogger.h"
#include "engine/core/MainThread.h"
#include "engine/core/World.h"
#include "engine/platform/Platform.h"

namespace client {

void RebootHelper::Reboot() {
    // Quits later: scripts call this function, and their state must exist until it has returned.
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
