// Notifies objects when their bounding boxes enter or leave the view of the map's camera. The tests run on worker
// threads.
//
//     FrustumCullingManager::Add({.Bounds = house, .Handle = id, .LODLevel = {{20, 60}},
//                                 .EnableMethod = [](bool seen) { ... }});
//     if (FrustumCullingManager::QueryLOD(id) == 0) ...          // nearer than 20 metres
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/jobs/ThreadPool.h"
#include "engine/math/Shapes.h"
#include "engine/render/Camera.h"

namespace client {

struct FrustumCullingStruct {
    engine::Bounds Bounds;
    int64_t Handle = 0;
    std::optional<std::vector<float>> LODLevel;  // ascending distances; if not set, QueryLOD throws for this object
    std::function<void(bool seen)> EnableMethod;
};

class FrustumCullingManager : public Component {
public:
    static constexpr int NOTFOUND = -999, OUTSIDE = -1, INSIDE = 0;
    Ref<Camera> mapCamera;

    // Changes take effect in the next frame. All of these throw if there is no manager.
    static void Add(FrustumCullingStruct data);
    static void Remove(int64_t handle);
    static void UpdateBounds(int64_t handle, const Bounds& bounds);
    static bool QueryVisiable(int64_t handle);
    // Returns the index of the distance level that the object is in, or the number of levels plus 1 if it is farther
    // away than the last one. Returns OUTSIDE if the object isn't visible, and NOTFOUND if it isn't registered.
    static int QueryLOD(int64_t handle);

    void Awake() override { _instance = this; }
    void Update() override;
    void LateUpdate() override;
    void OnDestroy() override { Complete(); }

    BOOST_DESCRIBE_CLASS(FrustumCullingManager, (Component), (mapCamera), (), ())

private:
    struct CullingThingModel {
        FrustumCullingStruct data;
        bool TestResult = false, IsEnable = false;
        float CameraDistance = std::numeric_limits<float>::max();
    };
    static FrustumCullingManager& Running();
    void CollectCullingThings();
    void Complete();

    static inline Ref<FrustumCullingManager> _instance;
    std::vector<FrustumCullingStruct> _addList;
    std::vector<int64_t> _removeList;
    std::map<int64_t, Bounds> _updateBoundList;
    std::unordered_map<int64_t, std::unique_ptr<CullingThingModel>> _cullingThingsList;
    std::vector<CullingThingModel*> rows_;  // pointers to the objects in _cullingThingsList, for the worker threads
    JobHandle _jobHandle;
};

}  // namespace client
