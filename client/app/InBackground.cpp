// What happens while the player looks at something else: the game goes on, the screen stays lit, and the scripts hear
// when he leaves and comes back.
#include "client/app/GameModeManager.h"
#include "client/app/MainEntry.h"
#include "engine/core/Log.h"
#include "engine/platform/Application.h"

namespace client {

void MainEntryState::KeepRunning() {
    Application::runInBackground = true;
    Application::neverSleep = true;
}

void GameModeManager::OnApplicationPause(bool pauseStatus) {
    if (pauseStatus) {
        PausedTime = DateTime::Now();
        return CallHook(LuaAppEvent::onAppPause);
    }
    if (PausedTime)
        LogInfo("Application Sleep {}ms",
                std::chrono::duration<double, std::milli>(DateTime::Now() - *PausedTime).count());
    CallHook(LuaAppEvent::onAppResume);
}

}  // namespace client
