// What a clip does while the cut-scene's time is inside it, and what a track's mixer does over all its clips.
//
//     struct Shake : ClipBehaviour {
//         float strength = 1;
//         void EachFrame(ClipNode& node, const CutSceneFrame& frame, Object* bound) override {
//             if (auto* camera = PartOf<Camera>(bound))
//                 camera->transform().Rotate(Wobble(node.time) * strength * frame.weight);
//         }
//         BOOST_DESCRIBE_CLASS(Shake, (ClipBehaviour), (strength), (), ())
//     };
//
// `bound` is what the track is bound to at this moment, or none. Every call may stop, replay or destroy the director. A
// behaviour may outlive its cut-scene: who listens on with it holds it by `shared_from_this`.
#pragma once

#include "engine/core/SceneObject.h"

namespace engine {

class ClipBehaviour;
class Director;

struct CutSceneFrame {
    bool first = false;   // of this play
    double step = 0;      // seconds since the last one
    float weight = 0;     // the clip's share; 1 for mixers
    float speed = 1;      // of the clip's time
    bool played = true;   // by the clock; false when evaluated by hand
    bool looped = false;  // the cut-scene began anew since the last frame
};

// A clip's or a mixer's place in a cut-scene that plays.
struct ClipNode {
    struct Input {
        float weight = 0;
        std::shared_ptr<ClipBehaviour> behaviour;  // none for clips that only mark a stretch of time
    };

    Ref<Director> director;
    double time = 0;      // the clip's own; of a mixer the cut-scene's
    double duration = 0;  // the same clock at the end
    bool held = false;    // the cut-scene's time is before or behind the clip, which keeps its first or last moment
    bool done = false;    // its end was passed
    std::vector<Input> inputs;  // of a mixer: its track's clips, in their order
};

class ClipBehaviour : public std::enable_shared_from_this<ClipBehaviour> {
public:
    virtual ~ClipBehaviour() = default;

    // While the play call builds the cut-scene.
    virtual void OnCreate(ClipNode& node, const CutSceneFrame& frame, Object* bound) {}
    // It plays, or goes on after a pause.
    virtual void OnGraphStart(ClipNode& node, const CutSceneFrame& frame, Object* bound) {}
    // The time came into the clip.
    virtual void OnEnter(ClipNode& node, const CutSceneFrame& frame, Object* bound) {}
    virtual void BeforeFrame(ClipNode& node, const CutSceneFrame& frame, Object* bound) {}
    // Once more when the clip's end was passed: setting the director's time back into the clip then keeps it playing.
    virtual void EachFrame(ClipNode& node, const CutSceneFrame& frame, Object* bound) {}
    virtual void OnLeave(ClipNode& node, const CutSceneFrame& frame, Object* bound) {}
    virtual void OnGraphStop(ClipNode& node, const CutSceneFrame& frame, Object* bound) {}
    // Once, whatever ended the cut-scene; those made last go first.
    virtual void OnDestroy(ClipNode& node, const CutSceneFrame& frame, Object* bound) {}

    BOOST_DESCRIBE_CLASS(ClipBehaviour, (), (), (), ())
};

// The object itself when it is a T, else what belongs to it: a component's object, an object's component.
template <class T>
T* PartOf(Object* object) {
    if (auto* whole = dynamic_cast<T*>(object)) return whole;
    auto* component = dynamic_cast<Component*>(object);
    SceneObject* owner = component ? &component->sceneObject() : dynamic_cast<SceneObject*>(object);
    if constexpr (std::is_same_v<T, SceneObject>)
        return owner;
    else
        return owner ? owner->GetComponent<T>() : nullptr;
}

// One of the lives of an object that is used again, held as a `std::shared_ptr<ObjectLife>`. When it has ended, what
// was bound to it is bound to nobody, whoever that object is by then.
class ObjectLife {
public:
    virtual ~ObjectLife() = default;
    virtual Object* object() const = 0;  // none when it has ended
};

// What a variable leads to; none when it holds anything but an object.
Object* ObjectIn(const Variant& value);

}  // namespace engine
