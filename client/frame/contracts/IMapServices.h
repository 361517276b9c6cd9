// What the loaded map does for others. The map's owner provides it; without a map everything is harmless and nothing is
// there.
//
//     IMapServices::Provide(this);
//     if (Transform* root = IMapServices::Map().resourceRoot()) ...
#pragma once

#include "client/Common.h"
#include "engine/core/Transform.h"

namespace client {

class IMapServices {
public:
    virtual ~IMapServices() = default;
    static IMapServices& Map() {
        static IMapServices none;
        return map_ ? *map_ : none;
    }
    static void Provide(IMapServices* map) { map_ = map; }

    // The live map: none before one is loaded.
    virtual Transform* resourceRoot() { return nullptr; }
    // The object of the map's light, air and scenery.
    virtual Transform* settingsRoot() { return nullptr; }
    virtual void ResetFogSettings() {}  // as the map came
    virtual void SwitchEventTrigger(int id, bool on) {}
    virtual void InitTeleports(int sceneid) {}
    virtual void SwitchSelectiveObstacle(int type, int value, bool on) {}

    // The map camera. States are named; the one with the highest priority holds.
    virtual void PushCameraState(const std::string& id, int priority, bool enableFlag) {}
    virtual void PopCameraState(const std::string& id) {}
    virtual void SwitchCameraForScripts(bool on) {}
    // An empty configuration keeps the stored one.
    virtual void SetMapCameraParams(int cameraid, const std::string& jsonData, bool storeValue,
                                    float TweenDistanceSpeed, int TweenDistanceEaseFunc) {}
    virtual void ActiveVirtualCamera(int index) {}
    virtual void EnableSwitchSceneEffect() {}

private:
    static inline IMapServices* map_ = nullptr;
};

}  // namespace client
