// The hooks that a game implements. Start-up, loading and quitting call them at fixed points.
#pragma once

namespace engine {
class SceneObject;
}

namespace client {

class Looper;

class IGameApplicationSettings {
public:
    virtual ~IGameApplicationSettings() = default;
    virtual int qualitySettingsMaxLevel() const = 0;
    virtual void SetQualitySettingsMaxLevel(int level) = 0;
};

class IGameApplication {
public:
    virtual ~IGameApplication() = default;

    virtual IGameApplicationSettings& settings() = 0;
    // The scene object with the asset loaders, and the looper. The start-up sets both before it calls
    // `OnGamePathInitialized`.
    virtual engine::SceneObject* loaderRoot() const = 0;
    virtual void SetLoaderRoot(engine::SceneObject* root) = 0;
    virtual Looper* loopAbleRoot() const = 0;
    virtual void SetLoopAbleRoot(Looper* looper) = 0;

    virtual void OnBeforeMainEntryInitialize() = 0;
    virtual void OnAppConfigLoaded(int AppVersion, int WritablePathVersion) = 0;
    virtual void OnGamePathInitialized() = 0;
    virtual void OnAfterMainEntryInitialize() = 0;
    virtual void OnBeforePreload() = 0;
    virtual void OnAfterPreload() = 0;
    virtual void OnLowMemory() = 0;
    virtual void OnApplicationQuit() = 0;
};

}  // namespace client
