// What terrain, grass and the other scenery ask of whoever they run in. The game installs its own at start-up; scenes
// that are looked at without a game get by with this one.
//
//     auto near = R4OSystemLocator::R4OSystemInstance().GetPooledList<Renderer*>();
//     ...
//     R4OSystemLocator::R4OSystemInstance().RecyclePooledList(std::move(near));
#pragma once

#include "client/assets/pools/ListPool.h"
#include "engine/core/Transform.h"
#include "engine/render/Camera.h"

namespace client {

class IT4MSceneLoadedListener;

class R4OSystem {
public:
    virtual ~R4OSystem() = default;
    virtual bool isDefault() const { return true; }
    virtual Camera* mainCamera() const { return Camera::main(); }
    virtual bool IsGameMode() const { return false; }

    // Empty lists; a game keeps them for reuse.
    template <class T>
    std::vector<T> GetPooledList() const {
        return isDefault() ? std::vector<T>() : ListPool<T>::Get();
    }
    template <class T>
    void RecyclePooledList(std::vector<T> list) const {
        if (!isDefault()) ListPool<T>::Recycle(std::move(list));
    }
};

class R4OSystemLocator {
public:
    static R4OSystem& R4OSystemInstance() { return *m_R4OSystemInstance; }
    static void SetR4OSystemInstance(std::shared_ptr<R4OSystem> system) { m_R4OSystemInstance = std::move(system); }

private:
    static inline std::shared_ptr<R4OSystem> m_R4OSystemInstance = std::make_shared<R4OSystem>();
};

// The map camera's root, once there is one, and what is done to each part of a map's scenery.
class R4OSupportSystem {
public:
    static Transform* targetMapCameraTransform() { return m_TargetMapCameraTransform.get(); }
    static void SetTargetMapCameraTransform(Transform* root) { m_TargetMapCameraTransform = root; }
    static bool hasTargetMapCameraTransform() { return bool(m_TargetMapCameraTransform); }
    // Sets it up, once.
    static void AfterSceneLoaded(IT4MSceneLoadedListener& mgr, bool isRuntimeScene);

private:
    static inline Ref<Transform> m_TargetMapCameraTransform;
};

// The layers of a map's scenery.
struct R4OGlobals {
    static constexpr int distanceDefaultLayer = 0, navMeshLayer = 9, actorLayer = 10, reflectiveLayer = 11,
                         refractiveLayer = 12, shadowCasterLayer = 13, distanceCullClosestLayer = 15,
                         distanceCullCloseLayer = 16, distanceCullMiddleLayer = 17, distanceCullFarLayer = 18,
                         distanceCullFarestLayer = 19, distanceReflectiveLayer_0 = 20, distanceReflectiveLayer_1 = 21,
                         backgroundLayer = 29, terrainLayer = 30, vegetationLayer = 31;
    static constexpr int terrainLayerMask = 1 << terrainLayer;
    static constexpr bool IsCullingLayers(int layer) {
        return layer >= distanceCullClosestLayer && layer <= distanceCullFarestLayer;
    }
};

}  // namespace client
