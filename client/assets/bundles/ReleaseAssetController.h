// Gives memory back: unloads what nobody refers to.
//
//     co_await ReleaseAssetController::UnloadUnusedAssets();
//
// ReleaseManagerFace asks for it after idle time, closed windows and long play, at most once a minute, and lets the
// template go that was spawned from longest ago. LowMemoryChecker watches the device and clears all pools in need.
#pragma once

#include "client/frame/base/Singleton.h"
#include "engine/core/Delegate.h"
#include "engine/core/Sequence.h"
#include "engine/core/Variant.h"

namespace client {

// Done when no unload is running.
struct ReleaseAssetRequest {
    bool isDone() const;
};

class ReleaseAssetController : public Component {
public:
    static inline bool supportToastLog = false;
    float releaseIntervalTime = 60;  // seconds of game time between two unloads that were asked for politely

    static ReleaseAssetController* Instance() { return mInstance.get(); }
    void DoReleaseAsset();  // unless the last one was a moment ago
    void ForceReleaseAsset() { ReleaseAssetAction(); }
    void ReleaseAssetAction();

    // Joins one that is running.
    static ReleaseAssetRequest UnloadUnusedAssets();
    static ReleaseAssetRequest WaitUnloadUnusedAssets() { return {}; }
    static void SearchOldAssetInPool(int count);
    static void ToastLog(const std::string& text);  // for testers

    void Awake() override;
    void OnDisable() override { s_IsUnloadUnusedAssetsFinish = true; }  // nobody waits for what has stopped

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

// Seconds of game time; each may be switched off.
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
    float lowMemoryValue = 200;  // MiB
    int cullCountInPool = -1;    // below 0 free copies go, else they stay
    bool cullSelf = true;        // the named pools, or all when none are named, let go of every template
    std::vector<std::string> cullSelfPoolNames;

    void StartLowMemoryChecker();
    void StopLowMemoryChecker() { check_.Stop(); }
    // Answers the seconds until the next check.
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
    // MiB; 0 when the platform doesn't tell.
    static float GetSystemRemainMemory();
    // Free copies of all pools where `cullCount` is below 0, and then what nobody refers to any more.
    static void ClearAssetImmediate(int cullCount, bool cullSelf, const std::vector<std::string>& cullSelfPoolNames);
};

}  // namespace client
