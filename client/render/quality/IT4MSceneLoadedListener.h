// Interfaces for the scenery components of a map. A listener is set up once, after its scene has loaded: grass, static
// batches, culled effects.
#pragma once

#include "client/Common.h"

namespace engine {
class Camera;
class SceneObject;
}  // namespace engine

namespace client {

class IT4MSceneComponent {
public:
    virtual int loadOrder() const = 0;  // components with lower values are set up first
    virtual bool isOn() const { return true; }

protected:
    ~IT4MSceneComponent() = default;
};

class IT4MSceneLoadedListener : public IT4MSceneComponent {
public:
    virtual void OnAfterSceneLoaded(bool isRuntimeScene) = 0;
    virtual void SetCullingGroupCamera(Camera* camera) {}

    bool isAfterSceneLoaded = false;

protected:
    ~IT4MSceneLoadedListener() = default;
};

// Called by the tools that export a scene for the game, to remove what only the map's authors need.
class IT4MSceneExportListener {
public:
    virtual void OnBeforeSceneExport() {}
    virtual void OnAfterSceneExport() {}

protected:
    ~IT4MSceneExportListener() = default;
};

}  // namespace client
