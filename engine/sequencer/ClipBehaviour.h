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
// `bound` is the object that the track is bound to at this moment, or null. Every call may stop, restart or destroy the
// director. A behaviour may outlive its cut-scene: a callback that keeps using it holds it by `shared_from_this`.
#pragma once

#include "engine/core/SceneObject.h"

namespace engine {

class ClipBehaviour;
class Director;

struct CutSceneFrame {
    bool first = false;   // the first frame of this play
    double step = 0;      // seconds since the last frame
    float weight = 0;     // the clip's weight in the blend; 1 for mixers
    float speed = 1;      // how fast the clip's own time runs
    bool played = true;   // whether the clock has advanced the cut-scene; false for Director::Evaluate
    bool looped = false;  // whether the cut-scene has restarted since the last frame
};

// The state of a clip or mixer in a cut-scene that plays.
struct ClipNode {
    struct Input {
        float weight = 0;
        std::shared_ptr<ClipBehaviour> behaviour;  // null for clips that only mark a stretch of time
    };

    Ref<Director> director;
    double time = 0;      // the clip's own time; for a mixer, that of the cut-scene
    double duration = 0;  // the value that `time` has at the end of the clip or, for a mixer, of the cut-scene
    bool held = false;    // the cut-scene's time is before or after the clip, which shows its first or last moment
    bool done = false;    // the clip's end was passed
    std::vector<Input> inputs;  // for a mixer: the clips of its track, in their order
};

class ClipBehaviour : public std::enable_shared_from_this<ClipBehaviour> {
public:
    virtual ~ClipBehaviour() = default;

    // Called while Director::Play builds the cut-scene.
    virtual void OnCreate(ClipNode& node, const CutSceneFrame& frame, Object* bound) {}
    // Called when the cut-scene starts, or goes on after a pause.
    virtual void OnGraphStart(ClipNode& node, const CutSceneFrame& frame, Object* bound) {}
    // Called when the cut-scene's time enters the clip.
    virtual void OnEnter(ClipNode& node, const CutSceneFrame& frame, Object* bound) {}
    virtual void BeforeFrame(ClipNode& node, const CutSceneFrame& frame, Object* bound) {}
    // Called in each frame while the clip is active, and once more after its end. If that last call sets the director's
    // time back into the clip, the clip keeps playing.
    virtual void EachFrame(ClipNode& node, const CutSceneFrame& frame, Object* bound) {}
    virtual void OnLeave(ClipNode& node, const CutSceneFrame& frame, Object* bound) {}
    virtual void OnGraphStop(ClipNode& node, const CutSceneFrame& frame, Object* bound) {}
    // Called once, however the cut-scene ended, in the reverse order of creation.
    virtual void OnDestroy(ClipNode& node, const CutSceneFrame& frame, Object* bound) {}

    BOOST_DESCRIBE_CLASS(ClipBehaviour, (), (), (), ())
};

// Returns the object itself if it is a T, otherwise the component of type T on the same scene object, or null. If T is
// SceneObject, returns the scene object of a component.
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

// One use of a pooled object, held as a `std::shared_ptr<ObjectLife>`. It protects cut-scenes from changing an object
// that has been returned to its pool and is in use for something else.
class ObjectLife {
public:
    virtual ~ObjectLife() = default;
    virtual Object* object() const = 0;  // the pooled object; null once this use of it has ended
};

// Returns the object that a variable refers to; null if it holds anything else.
Object* ObjectIn(const Variant& value);

}  // namespace engine
