// One kind of a map's objects (pieces of the map, effects or sounds), and which of them are there just now.
//
//     SceneObjectLayer effects(eSceneLayer::eEffect, objects, true);        // as the camera sees them
//     effects.SetCamera(camera);
//     effects.CheckVisible({}, 0);                                          // every frame: a few come, a few go
//     SceneObjectLayer sounds(eSceneLayer::eAudio3D, objects, false);       // by distance
//     sounds.CheckVisible(hero, 0);
//
// Few at a time, so that a turn of the camera doesn't cost a frame.
#pragma once

#include "client/scene/objects/LiveSceneObj.h"
#include "engine/render/Camera.h"
#include "engine/render/CullingGroup.h"

namespace client {

enum class eSceneLayer { eObject = 0, eEffect = 1, eAudio3D = 2 };

class SceneObjectLayer {
public:
    using Objects = std::vector<std::shared_ptr<LiveSceneObj>>;

    // Effects that triggers refer to only they show; pieces of the map and sounds come as all others do.
    static bool IsLeftToTriggers(eSceneLayer id, const SceneObjConfig& config) {
        return id == eSceneLayer::eEffect && config.isTriggerReferenced;
    }
    // Those with an activation radius come and go.
    SceneObjectLayer(eSceneLayer id, Objects objects, bool enableCullGroup);
    virtual ~SceneObjectLayer() { Kill(); }

    eSceneLayer id() const { return id_; }
    bool isByView() const { return m_CullingGroup != nullptr; }
    void SetCamera(Camera* camera);

    // By distance only: where somebody listens, and how far. By view the camera knows.
    virtual void CheckVisible(const Vec3& position, float radius);
    // Those that are there by distance are destroyed when hidden long enough; those by view stay.
    void CheckInvisibleTimeout();
    // The first of this name, also among those that are always there; none.
    std::shared_ptr<LiveSceneObj> FindSceneObj(const std::string& name) const;
    void HideAllTriggeredEffects();
    void Kill();

protected:
    Objects m_VisObjects;  // those that come and go; the sphere of the same index is theirs

private:
    // Who came into view or left it, in this order. Only the newest change of each counts; older ones are passed over.
    struct Change {
        int index, number;
    };
    using Queue = std::deque<Change>;
    void AddTo(Queue& queue, int index) { queue.push_back({index, ++m_LastChange[size_t(index)]}); }
    std::shared_ptr<LiveSceneObj> TakeNext(Queue& queue);  // none when there is nothing to do
    void OnStateChanged(const CullingGroupEvent& event);
    void TickVisible();
    void TickInvisible();

    const eSceneLayer id_;
    Objects m_AllObjects;
    std::unique_ptr<CullingGroup> m_CullingGroup;
    Queue m_BecomeVisibleObjects, m_BecomeInvisibleObjects;
    std::vector<int> m_LastChange;
    float m_ObjectToBeInvisibleCheckTimePass = 0;
};

}  // namespace client
