// What pauses while a map loads and resumes afterwards, and which listeners are notified.
#include "client/app/GameModeManager.h"
#include "client/frame/MsgDispatcher.h"
#include "client/hud/floating/CSGUIHUDTextCanvas.h"
#include "client/hud/notices/BottomMsgTip.h"
#include "client/hud/overhead/HUDCanvas.h"
#include "client/scene/live/MapManager.h"
#include "client/script_api/options/PerformanceInterface.h"

namespace client {

// The claims handed to the displays here are ended in BeforeDoneLoading, and the loading camera
// pushed here is popped there, so a call needs its counterpart. A display that doesn't exist is
// skipped.
void GameModeManager::BeforeStartLoading() {
    if (PerformanceInterface* performance = PerformanceInterface::Instance()) performance->BeforeStartLoading();
    if (HUDCanvas* signs = HUDCanvas::Instance()) signs->Pause(signsRest_);
    // The floating texts are removed instead of paused, so BeforeDoneLoading has nothing to resume
    // for them.
    if (CSGUIHUDTextCanvas* texts = CSGUIHUDTextCanvas::Instance()) texts->Clear();
    if (BottomMsgTip* tip = BottomMsgTip::Instance()) tip->Pause(tipsRest_);
    MapManager::Instance().PushMapCamera(CameraStateType::Loading, false);
}

void GameModeManager::BeforeDoneLoading() {
    if (PerformanceInterface* performance = PerformanceInterface::Instance()) performance->BeforeDoneLoading();
    signsRest_.End();
    tipsRest_.End();
    MapManager::Instance().PopMapCamera(CameraStateType::Loading);
}

void GameModeManager::EnterSceneMap(bool param) {
    mSceneMapListeners.ForEach([&](ISceneMapListener& each) { each.EnterSceneMap(param); });
}

// Leaving goes in the order of registration too, not in reverse.
void GameModeManager::LeaveSceneMap(bool param) {
    mSceneMapListeners.ForEach([&](ISceneMapListener& each) { each.LeaveSceneMap(param); });
}

// The displays and the camera are stopped first, so the listeners, and after them the receivers of
// the message, already find the loading state. OnSceneLoadFinish likewise ends that state before
// it tells them.
void GameModeManager::OnSceneLoadStart() {
    BeforeStartLoading();
    mSceneMapListeners.ForEach([](ISceneMapListener& each) { each.OnSceneLoadStart(); });
    MsgDispatcher::SendMessage(GlobalEventType::GSTATE_LOADSCENE_START);
}

void GameModeManager::OnSceneLoadFinish() {
    BeforeDoneLoading();
    mSceneMapListeners.ForEach([](ISceneMapListener& each) { each.OnSceneLoadFinish(); });
    MsgDispatcher::SendMessage(GlobalEventType::GSTATE_LOADSCENE_FINISH);
}

// Tells the current mode instead of the scene map listeners. It shares BeforeStartLoading with
// OnSceneLoadStart, so a level load mustn't start between the start and the finish of a scene
// load.
void GameModeManager::OnLevelLoadStart() {
    BeforeStartLoading();
    if (currentMode_) currentMode_->OnLevelLoadStart();
    MsgDispatcher::SendMessage(GlobalEventType::GSTATE_LOADLEVEL_START);
}

void GameModeManager::OnLevelLoadFinish(int) {
    BeforeDoneLoading();
    if (currentMode_) currentMode_->OnLevelLoadFinish();
    MsgDispatcher::SendMessage(GlobalEventType::GSTATE_LOADLEVEL_FINISH);
}

}  // namespace client
