// Creates objects and their components without running any hook, for copies, templates and scenes. `Finish` then brings
// the whole tree to life, unless it is a template.
//
//     TreeBuilder builder(&Scenes::active(), nullptr);
//     SceneObject& object = builder.AddObject("Lamp", nullptr);
//     Component& light = builder.AddComponent(object, *Type::Find("Light"));
//     builder.Finish();
#pragma once

#include "engine/core/SceneObject.h"

namespace engine {

class Twins;

class TreeBuilder {
public:
    // Roots go below `parent` or, without one, into `scene`; if both are null, they belong to a template.
    TreeBuilder(Scene* scene, Transform* parent) : scene_(scene), parent_(parent) {}
    // Deletes all objects if `Finish` wasn't called.
    ~TreeBuilder();

    SceneObject& AddObject(std::string name, Transform* parent, const Type& transform = TypeOf<Transform>());
    // Adds a component to the object. A transform, such as a RectTransform, replaces the object's present one.
    static Component& AddComponent(SceneObject& object, const Type& type);
    // Copies an object with everything below it: saved fields, and references, which then lead to the copy's own parts.
    SceneObject& AddCopy(const SceneObject& original, Transform* parent);
    static void Describe(SceneObject& object, std::string tag, int layer, bool active);
    static void SetActive(SceneObject& object, bool active) { object.activeSelf_ = active; }
    // If `isPlaced` is false, the position counts as never set: a RectTransform that replaces this transform later
    // takes its default position.
    static void SetPlacement(Transform& transform, const Vec3& position, const Quat& rotation, const Vec3& scale,
                             bool isPlaced = true);
    // sets the unclaimed scale, even if the scale is claimed
    static void SetScale(Transform& transform, const Vec3& scale);
    static void SetEnabled(Component& component, bool enabled);
    // Calls `set` while `copy` temporarily has the parent of `original`. If `set` is given the world position of the
    // original, the copy thus gets the original's local position.
    static void Beside(const Transform& original, Transform& copy, auto&& set) {
        Transform* const parent = std::exchange(copy.parent_, original.parent_);
        set();
        copy.parent_ = parent;
    }

    const std::vector<SceneObject*>& roots() const { return roots_; }
    void Finish();

    // Makes all Refs to `old` lead to `heir`, which must be of the same class or a derived one.
    static void Inherit(Object& heir, Object& old);

    // The steps by which a Renewal resets a used copy of a template. `BeginsAnew` resets a component's own state and
    // returns true if the component can stay; otherwise a new one replaces it.
    using BeginsAnew = bool (*)(Component& component, const Component& original);
    static void DropAllClaims(SceneObject& object);  // ends all claims on the object and on its components
    // disables components that are still enabled
    static void TurnOff(SceneObject& object);
    // runs the destroy hooks and stops the sequences of the components, as if the object were destroyed
    static void RunEnds(SceneObject& object);
    // cancels delayed calls and destructions of the whole tree
    static void CancelPlans(SceneObject& root);
    static void Restore(SceneObject& object, const SceneObject& original);  // restores everything except the components
    static void Rest(SceneObject& copy, const std::string& name);
    static void RenewComponents(SceneObject& object, const SceneObject& original, BeginsAnew beginsAnew, Twins& twins);

    // For templates: EndLife makes all Refs to the tree null; Free deletes it, once nobody uses it any more.
    static void EndLife(SceneObject& root);
    static void Free(SceneObject& root);

private:
    Scene* scene_;
    Transform* parent_;
    std::vector<SceneObject*> roots_;
    bool finished_ = false;
};

}  // namespace engine
