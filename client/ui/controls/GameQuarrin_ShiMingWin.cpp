#include "client/ui/controls/GameQuarrin_ShiMingWin.h"

#include "client/frame/MsgDispatcher.h"
#include "client/ui/controls/ZFBrowserWarpper.h"
#include "engine/core/World.h"

namespace client {

void GameQuarrin_ShiMingWin::Start() {
    ZFBrowserWarpper::RegisterPlinthInterface("closeWindow", [](const std::string& how) {
        if (how == "0") World::current().Quit();
        if (how == "2") MsgDispatcher::SendMessage(GlobalEventType::EVT_SEND_CLOSEWIN);
    });
}

}  // namespace client
