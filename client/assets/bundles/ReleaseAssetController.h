// Frees memory by unloading assets that nobody refers to.
//
//     co_await ReleaseAssetController::UnloadUnusedAssets();
//
// ReleaseManagerFace triggers this after idle time, when a window is closed and at regular intervals, but at most once
// a minute. It also clears the pool of the least recently used template. LowMemoryChecker watches the device's free
// memory and clears all pools when it runs low.
#pragma once

#include "client/frame/base/Singleton.h"
#include "engine/core/Delegate.h"
#include "engine/core/Sequence.h"
#include "engine/core/Variant.h"

namespace client {

// Lets callers wait until no unload is running.
struct ReleaseAssetRequest {
    bool isDone() const;
};

class ReleaseAssetController : public Component {
public:
    static inline bool supportToastLog = false;
    float releaseIntervalTime = 60;  // minimum time between two releases by DoReleaseAsset, in seconds of game time

    static ReleaseAssetController* Instance() { return mInstance.get(); }
    void DoReleaseAsset();  // unloads unused assets, unless the last time was too recent
    void ForceReleaseAsset() { ReleaseAssetAction(); }
    void ReleaseAssetAction();

    // Unloads all assets that nobody refers to. If an unload is already running, waits for that one.
    static ReleaseAssetRequest UnloadUnusedAssets();
    static ReleaseAssetRequest WaitUnloadUnusedAssets() { return {}; }
    static void SearchOldAssetInPool(int count);
    static void ToastLog(const std::string& text);  // shows a message to testers

    void Awake() override;
    // otherwise callers would wait forever for a stopped unload
    void OnDisable() override { s_IsUnloadUnusedAssetsFinish = true; }

    BOOST_DESCRIBE_CLASS(ReleaseAssetController, (Component), (releaseIntervalTime), (), ())

private:
    friend struct ReleaseAssetRequest;
    static void Ask(double secondsOfEachFrame);
    Sequence Unload();
    static inline double secondsOfEachFrame_ = 0;
    double lastReleaseTime = 0;
    static inline bool s_IsUnloadUnusedAssetsFinish = true;
    static inline Ref<ReleaseAssetController> mInstance;
};

// Triggers the release of unused assets; each trigger can be disabled. Times are in seconds of game time.
class ReleaseManagerFace : public Component {
public:
    float releaseActionIntervalTime = 60;
    bool isOnReleaseByCloseWindow = true;
    bool isOnReleaseByTime = true;
    float releaseIntervalTime = 300;
    bool isOnReleaseByNotInput = true;
    float releaseIntervalTimeByNotInput = 60;
    bool isOnReleasePoolAsset = true;
    float releaseIntervalReleasePoolAsset = 60;
    int releasePoolAssetCount = 1;

    void DoReleaseAction() { releaseAssetController->DoReleaseAsset(); }
    void ResetAllChecker() { idle_ = played_ = pools_ = 0; }

    void Awake() override { sceneObject().KeepAcrossScenes(); }
    void Start() override;
    void LateUpdate() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(ReleaseManagerFace, (Component),
                         (releaseActionIntervalTime, isOnReleaseByCloseWindow, isOnReleaseByTime, releaseIntervalTime,
                          isOnReleaseByNotInput, releaseIntervalTimeByNotInput, isOnReleasePoolAsset,
                          releaseIntervalReleasePoolAsset, releasePoolAssetCount),
                         (), ())

private:
    void OnWindowClosed(const Variant::List& args);
    static bool Passed(float& time, float interval);

    Ref<ReleaseAssetController> releaseAssetController;
    float idle_ = 0, played_ = 0, pools_ = 0;
};

class LowMemoryChecker : public Component {
public:
    float normalCheckInterval = 60, checkIntervalInClearAfter = 120;
    float lowMemoryValue = 200;  // MiB of free memory below which memory is released
    // not a count: below 0, low memory also destroys the unused copies in the pools; otherwise it only unloads
    // unreferenced assets
    int cullCountInPool = -1;
    // Before unused copies are destroyed, sets `cullSelfWhenEmpty` for all templates of the named pools, or of all
    // pools if the list is empty; see PoolManager::ForceClearDespawned.
    bool cullSelf = true;
    std::vector<std::string> cullSelfPoolNames;

    void StartLowMemoryChecker();
    void StopLowMemoryChecker() { check_.Stop(); }
    // Releases memory if the device has too little left. Returns the seconds until the next check.
    float CheckSystemMemory();

    void Awake() override { sceneObject().KeepAcrossScenes(); }
    void Start() override { StartLowMemoryChecker(); }

    BOOST_DESCRIBE_CLASS(LowMemoryChecker, (Component),
                         (normalCheckInterval, checkIntervalInClearAfter, lowMemoryValue, cullCountInPool, cullSelf,
                          cullSelfPoolNames),
                         (), ())

private:
    Sequence Check();
    SequenceHandle check_;
};

struct AssetClearController {
    // Returns the device's free memory in MiB, or 0 if the platform doesn't report it.
    static float GetSystemRemainMemory();
    // If `cullCount` is below 0, destroys the unused copies in all pools first. Then unloads all assets that nobody
    // refers to.
    static void ClearAssetImmediate(int cullCount, bool cullSelf, const std::vector<std::string>& cullSelfPoolNames);
};

}  // namespace client
