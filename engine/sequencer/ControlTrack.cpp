#include "engine/sequencer/ControlTrack.h"

#include "engine/core/ClaimsByObject.h"
#include "engine/core/OrderedMap.h"
#include "engine/sequencer/CutSceneGraph.h"

namespace engine {
namespace {

struct Shown : ClipBehaviour {
    Ref<SceneObject> object;
    std::string parentVariable;
    bool isInstance = false, hasParentTransform = false;

    void OnEnter(ClipNode& node, const CutSceneFrame&, Object*) override {
        if (!isInstance || hasParentTransform || !object) return;
        const Variant* value = node.director->FindVariable(parentVariable);
        if (auto* parent = value ? PartOf<Transform>(ObjectIn(*value)) : nullptr)
            object->transform().SetParent(parent, Placement::Local);
    }
    void OnDestroy(ClipNode&, const CutSceneFrame&, Object*) override {
        if (isInstance && object) DestroyImmediate(*object);
    }
};

// Activates and deactivates the objects of all clips in one place, since several clips may show the same object.
class Switch : public ClipBehaviour {
public:
    void EachFrame(ClipNode& node, const CutSceneFrame&, Object*) override {
        OrderedMap<Ref<SceneObject>, bool> wanted;
        for (const ClipNode::Input& input : node.inputs)
            if (auto* shown = dynamic_cast<Shown*>(input.behaviour.get())) wanted[shown->object] |= input.weight > 0;
        for (auto& [object, on] : wanted) {
            if (over_) return;  // activating or deactivating an object can run code that ends the cut-scene
            // If the claim has ended by itself, the object was returned to its pool, and may be in use for something
            // else by now.
            const Claim<bool>* before = switched_.Find(object);
            if (object && (!before || *before)) ClaimSwitch(switched_[object], *object, on);
        }
    }
    void OnDestroy(ClipNode&, const CutSceneFrame&, Object*) override {
        over_ = true;
        for (auto& [object, claim] : switched_) claim.End();
    }

private:
    OrderedMap<Ref<SceneObject>, Claim<bool>> switched_;
    bool over_ = false;
};

}  // namespace

std::shared_ptr<ClipBehaviour> ControlClip::CreateBehaviour(CutSceneGraph& graph) {
    auto shown = std::make_shared<Shown>();
    const Variant* value = graph.director()->FindVariable(sourceGameObjectVariable);
    SceneObject* source = value ? PartOf<SceneObject>(ObjectIn(*value)) : sourceGameObject.Resolve(graph.director());
    shown->object = source;
    if (!prefabGameObject) return shown;
    shown->object =
        &Instantiate(*prefabGameObject, {.parent = source ? &source->transform() : nullptr, .inactive = true});
    shown->isInstance = true;
    shown->hasParentTransform = source;
    shown->parentVariable = parentVariable;
    return shown;
}

std::shared_ptr<ClipBehaviour> ControlTrack::CreateTrackMixer(CutSceneGraph&, SceneObject&, int) {
    return std::make_shared<Switch>();
}

}  // namespace engine
