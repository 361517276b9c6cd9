// Makes objects and their components and runs nothing: for copies, templates and scenes. `Finish` then brings the whole
// tree to life, or leaves it still when it is a template.
//
//     TreeBuilder builder(parent);                     // or under a parent, or as a template
//     SceneObject& object = builder.AddObject("Lamp", nullptr);
//     Component& light = builder.AddComponent(object, *Type::Find("Light"));
//     builder.Finish();
#pragma once

#include "engine/core/SceneObject.h"

namespace engine {

class Twins;

class TreeBuilder {
public:
    // Roots go below `parent`, else into the scene; without either they belong to a template.
    TreeBuilder(Scene* scene, Transform* parent) : scene_(scene), parent_(parent) {}
    // What was not finished is gone again.
    ~TreeBuilder();

    SceneObject& AddObject(std::string name, Transform* parent, const Type& transform = TypeOf<Transform>());
    // A kind of transform takes the place of the present one.
    static Component& AddComponent(SceneObject& object, const Type& type);
    // A copy with all below it: saved fields, and references turned to its own parts.
    SceneObject& AddCopy(const SceneObject& original, Transform* parent);
    static void Describe(SceneObject& object, std::string tag, int layer, bool active);
    static void SetActive(SceneObject& object, bool active) { object.activeSelf_ = active; }
    // Without `isPlaced` nobody has chosen the position: if it becomes a rectangle, that lies where new ones do.
    static void SetPlacement(Transform& transform, const Vec3& position, const Quat& rotation, const Vec3& scale,
                             bool isPlaced = true);
    static void SetScale(Transform& transform, const Vec3& scale);  // whoever claims another one
    static void SetEnabled(Component& component, bool enabled);
    // Places in the world mean the same numbers for a copy below another parent: they are set as if it stood beside its
    // original.
    static void Beside(const Transform& original, Transform& copy, auto&& set) {
        Transform* const parent = std::exchange(copy.parent_, original.parent_);
        set();
        copy.parent_ = parent;
    }

    const std::vector<SceneObject*>& roots() const { return roots_; }
    void Finish();

    // All Refs to `old` lead to `heir` from now on, which must be of its class or one below.
    static void Inherit(Object& heir, Object& old);

    // The steps of a Renewal.
    using BeginsAnew = bool (*)(Component& component, const Component& original);
    static void DropAllClaims(SceneObject& object);                         // its components', too
    static void TurnOff(SceneObject& object);                               // what is still on
    static void RunEnds(SceneObject& object);                               // hooks, as if it were destroyed
    static void CancelPlans(SceneObject& root);                             // delayed calls and destructions
    static void Restore(SceneObject& object, const SceneObject& original);  // all but its components
    static void Rest(SceneObject& copy, const std::string& name);
    static void RenewComponents(SceneObject& object, const SceneObject& original, BeginsAnew beginsAnew, Twins& twins);

    // Of a template: its Refs die; and its memory, once nobody looks at it any more.
    static void EndLife(SceneObject& root);
    static void Free(SceneObject& root);

private:
    Scene* scene_;
    Transform* parent_;
    std::vector<SceneObject*> roots_;
    bool finished_ = false;
};

}  // namespace engine
