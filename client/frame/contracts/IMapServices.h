// What the map's camera does for scripts, until it is there.
#pragma once

#include "client/Common.h"

namespace client {

class IMapServices {
public:
    virtual ~IMapServices() = default;
    static IMapServices& Map() {
        static IMapServices none;
        return map_ ? *map_ : none;
    }
    static void Provide(IMapServices* map) { map_ = map; }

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
