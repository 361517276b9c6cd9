// Decides when unused assets are unloaded: after idle time, when a window is closed, and at regular intervals.
#include "client/assets/bundles/ReleaseAssetController.h"

#include "client/assets/pools/PoolManager.h"
#include "client/frame/MsgDispatcher.h"
#include "client/frame/config/CSTRING.h"
#include "client/frame/device/PhoneNativeHelper.h"
#include "client/frame/log/GameLogger.h"
#include "engine/content/Assets.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"

namespace client {

bool ReleaseAssetRequest::isDone() const {
    return ReleaseAssetController::s_IsUnloadUnusedAssetsFinish;
}

// ---- unloading

void ReleaseAssetController::Awake() {
    mInstance = this;
    lastReleaseTime = Time::exactTime();
}

constexpr double atOnce = std::numeric_limits<double>::infinity();

void ReleaseAssetController::DoReleaseAsset() {
    if (Time::exactTime() <= lastReleaseTime + releaseIntervalTime) return;
    lastReleaseTime = Time::exactTime();
    constexpr double unseen = 0.0005;  // seconds per frame, too short to be noticed by the player
    Ask(unseen);
}

void ReleaseAssetController::ReleaseAssetAction() {
    lastReleaseTime = Time::exactTime();
    UnloadUnusedAssets();
}

ReleaseAssetRequest ReleaseAssetController::UnloadUnusedAssets() {
    Ask(atOnce);
    return {};
}

// Starts an unload with this time budget per frame. If one is already running, it continues with the larger of the two
// budgets.
void ReleaseAssetController::Ask(double secondsOfEachFrame) {
    if (!std::exchange(s_IsUnloadUnusedAssetsFinish, false)) {
        secondsOfEachFrame_ = std::max(secondsOfEachFrame_, secondsOfEachFrame);
    } else if (mInstance && mInstance->activeAndEnabled()) {
        secondsOfEachFrame_ = secondsOfEachFrame;
        mInstance->StartSequence(mInstance->Unload());
    } else {
        Assets::UnloadUnreferenced();
        s_IsUnloadUnusedAssetsFinish = true;
    }
}

Sequence ReleaseAssetController::Unload() {
    ToastLog(CSTRING::GET_CN(BuiltInText::Releases));
    co_await EndOfFrame();  // objects that were destroyed in this frame have released their assets by then
    if (secondsOfEachFrame_ < atOnce) co_await Assets::UnloadInSteps([] { return secondsOfEachFrame_; });
    co_await NextFrame();
    // If an urgent request came while the assets were checked in steps, all of them are checked again, because a whole
    // map, for example, may have been released in the meantime.
    if (secondsOfEachFrame_ == atOnce) Assets::UnloadUnreferenced();
    s_IsUnloadUnusedAssetsFinish = true;
}

void ReleaseAssetController::SearchOldAssetInPool(int count) {
    ToastLog(CSTRING::GET_CN(BuiltInText::SeeksUnused));
    PoolManager::SearchOldPrefabPoolAndClear(count);
}

void ReleaseAssetController::ToastLog(const std::string& text) {
    if (supportToastLog) GameLogger::ShowToast(text, LogType::Warning, 3);
}

// ---- what triggers an unload

void ReleaseManagerFace::Start() {
    releaseAssetController = &sceneObject().AddComponent<ReleaseAssetController>();
    releaseAssetController->releaseIntervalTime = releaseActionIntervalTime;
    if (isOnReleaseByCloseWindow)
        MsgDispatcher::AddEventListener(GlobalEventType::EVT_UI_WINDOW_DESTROY,
                                        {this, &ReleaseManagerFace::OnWindowClosed});
}

void ReleaseManagerFace::OnDestroy() {
    MsgDispatcher::RemoveEventListener(GlobalEventType::EVT_UI_WINDOW_DESTROY,
                                       {this, &ReleaseManagerFace::OnWindowClosed});
}

void ReleaseManagerFace::OnWindowClosed(const Variant::List&) {
    DoReleaseAction();
    ResetAllChecker();
}

bool ReleaseManagerFace::Passed(float& time, float interval) {
    time += Time::delta();
    if (time <= interval) return false;
    time = 0;
    return true;
}

void ReleaseManagerFace::LateUpdate() {
    if (Input::anyKeyDown()) {
        idle_ = 0;
    } else if (isOnReleaseByNotInput && Passed(idle_, releaseIntervalTimeByNotInput)) {
        DoReleaseAction();
        ResetAllChecker();
    }
    if (isOnReleaseByTime && Passed(played_, releaseIntervalTime)) DoReleaseAction();
    if (isOnReleasePoolAsset && Passed(pools_, releaseIntervalReleasePoolAsset))
        ReleaseAssetController::SearchOldAssetInPool(releasePoolAssetCount);
}

// ---- low memory

float AssetClearController::GetSystemRemainMemory() {
    return float(PhoneNativeHelperManager::Instance().GetRAMFreeSpace()) / 1048576;
}

void AssetClearController::ClearAssetImmediate(int cullCount, bool cullSelf,
                                               const std::vector<std::string>& cullSelfPoolNames) {
    if (cullCount < 0) PoolManager::ForceClearDespawned(cullSelf, cullSelfPoolNames);
    if (ReleaseAssetController* controller = ReleaseAssetController::Instance())
        controller->ReleaseAssetAction();
    else
        ReleaseAssetController::UnloadUnusedAssets();
}

}  // namespace client
