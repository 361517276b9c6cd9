#include "client/frame/ApplicationStateController.h"

#include "client/frame/GameFrame.h"
#include "client/frame/MsgDispatcher.h"
#include "client/frame/contracts/IGameApplication.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"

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

}  // namespace client
