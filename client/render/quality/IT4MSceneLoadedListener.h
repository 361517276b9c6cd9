// A part of a map's scenery, and one that is set up once after its scene has loaded: grass, batches, culled effects.
#pragma once

#include "client/Common.h"

namespace engine {
class Camera;
class SceneObject;
}  // namespace engine

namespace client {

class IT4MSceneComponent {
public:
    virtual int loadOrder() const = 0;  // lower ones first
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

// Told by the tools that write a scene for players: what only its authors need goes.
class IT4MSceneExportListener {
public:
    virtual void OnBeforeSceneExport() {}
    virtual void OnAfterSceneExport() {}

protected:
    ~IT4MSceneExportListener() = default;
};

}  // namespace client
