// The services that terrain, grass and other scenery need from the program around them. The game installs its own
// implementation at start-up; this default serves when a scene is viewed without the game.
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

    // Returns an empty list. The game's implementation reuses recycled ones.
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

// Provides the root of the map camera, which is null before there is one, and sets up scenery components.
class R4OSupportSystem {
public:
    static Transform* targetMapCameraTransform() { return m_TargetMapCameraTransform.get(); }
    static void SetTargetMapCameraTransform(Transform* root) { m_TargetMapCameraTransform = root; }
    static bool hasTargetMapCameraTransform() { return bool(m_TargetMapCameraTransform); }
    // Sets up one scenery component after its scene has loaded. Later calls for the same component do nothing.
    static void AfterSceneLoaded(IT4MSceneLoadedListener& mgr, bool isRuntimeScene);

private:
    static inline Ref<Transform> m_TargetMapCameraTransform;
};

// The render layers of a map's scenery.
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
