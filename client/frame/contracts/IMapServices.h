// What the loaded map does for others. The map's owner provides it; without a map everything is harmless and nothing is
// there.
//
//     IMapServices::Provide(this);
//     int area = IMapServices::Map().GetAreaId(hero);
#pragma once

#include "client/Common.h"
#include "engine/core/Transform.h"

namespace engine {
struct RaycastHit;
}

namespace client {

class IMapServices {
public:
    virtual ~IMapServices() = default;
    static IMapServices& Map() {
        static IMapServices none;
        return map_ ? *map_ : none;
    }
    static void Provide(IMapServices* map) { map_ = map; }

    // The tile grid.
    virtual bool HasWalkableNode(int x, int z) { return false; }
    virtual int GetAreaId(const Vec3& position) { return 0; }
    virtual int GetAreaIDWithIndex(int x, int z) { return 0; }
    virtual void UsingHeightMap(bool flag) {}
    // How high the ground is. False, and nothing is written, where it is unknown. `DetectGround` asks colliders instead
    // of the grid where the map wants that, `DetectGroundRaycastHit` always does.
    virtual bool DetectGroundHeight(float x, float z, float& y) { return false; }
    virtual bool DetectGround(float x, float z, float& y) { return DetectGroundHeight(x, z, y); }
    virtual bool DetectGroundRaycastHit(float x, float z, RaycastHit& hit) { return false; }
    // The walkability grids of any scene, loaded on first use.
    virtual bool SceneCanMove(const std::string& sceneName, const Vec3& position) { return false; }
    virtual void ClearSceneGridData() {}

    // The live map: none before one is loaded.
    virtual Transform* resourceRoot() { return nullptr; }
    // The object of the map's light, air and scenery.
    virtual Transform* settingsRoot() { return nullptr; }
    virtual void ResetFogSettings() {}  // as the map came
    virtual void SwitchEventTrigger(int id, bool on) {}
    virtual void InitTeleports(int sceneid) {}
    virtual std::vector<int> FindTeleport(int currentSceneID, int targetSceneID, int targetX, int targetY) {
        return {};
    }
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
