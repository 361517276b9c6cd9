#include "client/frame/ApplicationStateController.h"

#include "client/frame/GameFrame.h"
#include "client/frame/MsgDispatcher.h"
#include "client/frame/config/CSTRING.h"
#include "client/frame/contracts/IGameApplication.h"
#include "client/frame/log/GameLogger.h"
#include "engine/core/Scene.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"
#include "engine/text/Format.h"

namespace client {

void ApplicationStateController::Awake() {
    sceneObject().KeepAcrossScenes();
    World::lowMemory.Add({this, &ApplicationStateController::OnLowMemory});
    GameFrame::isPlaying = true;
}

void ApplicationStateController::Update() {
    GameFrame::frameCountThreadSafe = Time::frameCount();
    GameFrame::unscaledTimeThreadSafe = Time::unscaledTime();
}

void ApplicationStateController::OnLowMemory() {
    if (GameFrame::gameApplication) GameFrame::gameApplication->OnLowMemory();
}

void ApplicationStateController::OnApplicationQuit() {
    World::lowMemory.Remove({this, &ApplicationStateController::OnLowMemory});
    LogInfo("OnApplicationQuit");
    if (GameFrame::gameApplication) GameFrame::gameApplication->OnApplicationQuit();
    MsgDispatcher::SendMessage(GlobalEventType::APPLICATION_EVT_QUIT);
    ChangeState(eApplicationState::eQuiting);
    GameFrame::isAppQuitted = true;
    GameFrame::isPlaying = false;
}

void ApplicationStateController::OnDestroy() {
    World::lowMemory.Remove({this, &ApplicationStateController::OnLowMemory});
}

// Loads the scene of the new state, if it has one, and notifies the listeners.
void ApplicationStateController::ChangeState(eApplicationState state) {
    if (state == CurrentState) return;
    const eApplicationState old = std::exchange(CurrentState, state);
    auto announce = [](const char* name) {
        GameLogger::ToastLog(FormatText(CSTRING::GET_CN(BuiltInText::Entering), name), 10);
    };
    auto enter = [&](const char* scene) {
        Scenes::Load(scene);
        announce(scene);
    };
    if (state == eApplicationState::eLoading) enter("Loading");
    if (state == eApplicationState::eInstall) enter("FirstInstall");
    if (state == eApplicationState::eUpdate) announce("eUpdate");
    for (size_t i = 0; i < m_Events.size(); ++i) {
        if (!m_Events[i]) continue;
        try {
            m_Events[i]->OnApplicationStateChange(old, state);
        } catch (const std::exception& e) {
            // the other listeners must still be notified, especially when the application quits
            LogException(e, "application state");
        }
    }
}

}  // namespace client
