// The instance of an object in the map's data. It is loaded when it is first needed, hidden when it isn't needed,
// destroyed after being hidden for a while unless triggers may have changed it, and then loaded again.
//
//     auto lamp = std::make_shared<LiveSceneObj>(config);      // an entry of the map's data
//     lamp->OnEnterBound();
#pragma once

#include "client/assets/bundles/AssetRef.h"
#include "client/assets/patch/PriorityData.h"
#include "client/scene/objects/ISceneObj.h"
#include "client/scene/objects/SceneObjConfig.h"
#include "engine/core/SceneObject.h"

namespace client {

class LiveSceneObj : public std::enable_shared_from_this<LiveSceneObj> {
public:
    static inline float s_LeaveKillTime = 30;  // seconds of game time between hiding and destroying

    explicit LiveSceneObj(std::shared_ptr<const SceneObjConfig> config) : config_(std::move(config)) {}
    ~LiveSceneObj() { Kill(); }
    const SceneObjConfig& config() const { return *config_; }
    void SetParent(Transform* parent) { m_Parent = parent; }

    void OnEnterBound(eABLoadPriority priority = eABLoadPriority::eBelowNormal);
    void OnLeaveBound();
    void CheckInvisibleTimeout();
    // Prevents any further changes: a pending load is discarded. The existing object is destroyed with the scene.
    void Kill();

    bool isVisible() const { return m_IsVisible == true; }  // or will be, once it is loaded
    bool isLoading() const { return m_IsLoading; }
    ISceneObj* renderObject() const { return m_RenderObject.get(); }

    // Clones a template and applies the position, lightmap and sound settings of `config`. The clone keeps its bundle
    // loaded.
    static SceneObject& InitGameObject(const SceneObject& original, const AssetRefPtr& bundle, Transform* parent,
                                       const SceneObjConfig& config);

private:
    void Load(eABLoadPriority priority);
    void OnMissing();
    static Sequence FetchMissing(std::weak_ptr<LiveSceneObj> object);

    std::shared_ptr<const SceneObjConfig> config_;
    Ref<Transform> m_Parent;
    Ref<SceneObject> m_Instance;
    Ref<ISceneObj> m_RenderObject;    // the component of `m_Instance` that shows and hides it
    std::optional<bool> m_IsVisible;  // empty before the first call of OnEnterBound or OnLeaveBound
    bool m_IsLoading = false, m_IsKilled = false;
    SequenceHandle m_FetchMissing;  // retries while the asset can't be loaded
    double m_LeaveKillDueTime = -1;
};

}  // namespace client
