// One kind of map objects (pieces of scenery, effects or sounds). Creates and removes them as they come into view or
// range.
//
//     SceneObjectLayer effects(eSceneLayer::eEffect, objects, true);        // by the camera's view
//     effects.SetCamera(camera);
//     effects.CheckVisible({}, 0);                                          // in every frame
//     SceneObjectLayer sounds(eSceneLayer::eAudio3D, objects, false);       // by distance
//     sounds.CheckVisible(hero, 0);
//
// Only a few objects appear in each frame, so that turning the camera doesn't cause a delay. The nearest come first.
#pragma once

#include "client/scene/objects/LiveSceneObj.h"
#include "engine/render/Camera.h"
#include "engine/render/CullingGroup.h"

namespace client {

enum class eSceneLayer { eObject = 0, eEffect = 1, eAudio3D = 2 };

class SceneObjectLayer {
public:
    using Objects = std::vector<std::shared_ptr<LiveSceneObj>>;

    // Returns whether only triggers show and hide this object. That applies to effects that triggers refer to, never to
    // scenery and sounds.
    static bool IsLeftToTriggers(eSceneLayer id, const SceneObjConfig& config) {
        return id == eSceneLayer::eEffect && config.isTriggerReferenced;
    }
    // `enableCullGroup`: objects appear by the camera's view instead of by distance. Objects without an activation
    // radius are always present.
    SceneObjectLayer(eSceneLayer id, Objects objects, bool enableCullGroup);
    virtual ~SceneObjectLayer() { Kill(); }

    eSceneLayer id() const { return id_; }
    bool isByView() const { return m_CullingGroup != nullptr; }
    void SetCamera(Camera* camera);
    // Sets a camera that also shows the map for a while, for example in a cut-scene; null: none. The objects that the
    // map's own camera sees, or saw when it was disabled, stay.
    void SetCutSceneCamera(Camera* camera);

    // Shows the objects near `position`, where the local player is, and hides the others. `radius` enlarges their
    // range. If the layer uses the camera's view, shows the objects in view instead, and ignores the arguments.
    virtual void CheckVisible(const Vec3& position, float radius);
    // Destroys objects that have been out of range or out of view for long enough, unless they are near the camera.
    void CheckInvisibleTimeout();
    // Returns the first object with this name, or null. Includes objects that are always present.
    std::shared_ptr<LiveSceneObj> FindSceneObj(const std::string& name) const;
    void HideAllTriggeredEffects();
    void Kill();

protected:
    Objects m_VisObjects;  // objects that appear and disappear; each has the bounding sphere with the same index

private:
    // Queued changes of visibility. Only the latest change of an object is applied; outdated ones are skipped.
    struct Change {
        int index, number;
    };
    using Queue = std::deque<Change>;
    void AddTo(Queue& queue, int index) { queue.push_back({index, ++m_LastChange[size_t(index)]}); }
    // returns the next object whose visibility has to change; null if there is none
    std::shared_ptr<LiveSceneObj> TakeNext(Queue& queue);
    std::shared_ptr<LiveSceneObj> TakeNearest();
    // Removes outdated changes, and those of objects whose visibility is already `visible`.
    void RemoveNeedless(Queue& queue, bool visible) const;
    enum class First { Nearest, Farthest };
    // Moves the `count` objects that are nearest to the camera, or farthest from it, to the front. Removes outdated
    // changes.
    void Sort(Queue& queue, size_t count, First first) const;
    std::unique_ptr<CullingGroup> MakeCullingGroup();
    void OnStateChanged(const CullingGroupEvent& event);
    void TickVisible();
    void TickInvisible();

    const eSceneLayer id_;
    Objects m_AllObjects;
    std::unique_ptr<CullingGroup> m_CullingGroup;
    std::unique_ptr<CullingGroup> cutSceneGroup_;  // of the same spheres
    Queue m_BecomeVisibleObjects, m_BecomeInvisibleObjects;
    Queue m_NearestBecomeVisible;  // those that appear next, already taken out of m_BecomeVisibleObjects
    std::vector<int> m_LastChange;
    float m_ObjectToBeInvisibleCheckTimePass = 0;
};

}  // namespace client
