// The game-specific part of start-up, loading and quitting.
#pragma once

#include "client/frame/Looper.h"
#include "client/frame/config/OptionInterface.h"
#include "client/frame/contracts/IGameApplication.h"
#include "client/render/R4OSystem.h"

namespace client {

class NetWorkService;

// Holds no state of its own: both methods go straight to the static value in OptionInterface, so
// every instance sees the same level.
class GameApplicationSettings : public IGameApplicationSettings {
public:
    int qualitySettingsMaxLevel() const override { return OptionInterface::qualitySettingsMaxLevel; }
    void SetQualitySettingsMaxLevel(int level) override { OptionInterface::qualitySettingsMaxLevel = level; }
};

class MMORPGApplication : public IGameApplication {
public:
    // Copied to ApplicationDefines in the constructor and to AppDataModel in
    // OnBeforeMainEntryInitialize.
    static constexpr int apiLevel = 25031801;

    MMORPGApplication();
    ~MMORPGApplication() override;

    IGameApplicationSettings& settings() override { return settings_; }
    SceneObject* loaderRoot() const override { return loaderRoot_.get(); }
    // Both roots must be set before OnGamePathInitialized, which adds the network loop and the
    // scene loaders to them.
    void SetLoaderRoot(SceneObject* root) override { loaderRoot_ = root; }
    Looper* loopAbleRoot() const override { return loopAbleRoot_.get(); }
    void SetLoopAbleRoot(Looper* looper) override { loopAbleRoot_ = looper; }

    void OnBeforeMainEntryInitialize() override;
    void OnAppConfigLoaded(int AppVersion, int WritablePathVersion) override;
    // Runs before OnAppConfigLoaded despite the order here, so it can't use values from the
    // configuration.
    void OnGamePathInitialized() override;
    void OnAfterMainEntryInitialize() override;
    void OnBeforePreload() override;
    void OnAfterPreload() override;
    void OnLowMemory() override;
    void OnApplicationQuit() override;

private:
    // Gives the scenery code access to the game.
    class R4OSystemCustom : public R4OSystem {
        bool isDefault() const override { return false; }
        // Prefers the camera of GameFrame and falls back to the engine's main camera.
        Camera* mainCamera() const override;
        bool IsGameMode() const override { return true; }
    };

    static void ApplyDebugSwitches();
    static void ReadConnectionKeys();

    GameApplicationSettings settings_;
    Ref<SceneObject> loaderRoot_;
    Ref<Looper> loopAbleRoot_;
    // Shared with the looper, while NetworkManager gets only the raw pointer; the destructor
    // therefore releases the manager if it still refers to this service.
    std::shared_ptr<NetWorkService> network_;
};

}  // namespace client
