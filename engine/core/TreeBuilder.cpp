#include "engine/core/TreeBuilder.h"

#include "engine/core/World.h"

namespace engine {

TreeBuilder::~TreeBuilder() {
    if (finished_) return;
    for (SceneObject* root : roots_) {
        root->transform().Detach();
        EndLife(*root);
        Free(*root);
    }
}

SceneObject& TreeBuilder::AddObject(std::string name, Transform* parent, const Type& transform) {
    auto* object = new SceneObject(std::move(name), scene_, transform);
    if (!parent) {
        roots_.push_back(object);
        parent = parent_;
    }
    object->template_ = parent ? parent->sceneObject().template_ : !scene_;
    object->transform_->parent_ = parent;
    if (parent)
        parent->children_.Add(*object->transform_);
    else if (scene_)
        scene_->roots_.Add(*object);
    return *object;
}

Component& TreeBuilder::AddComponent(SceneObject& object, const Type& type) {
    if (type.Is(TypeOf<Transform>())) {
        object.ReplaceTransform(object.MakeComponent(type));
        return object.transform();
    }
    Component& component = *object.components_.emplace_back(object.MakeComponent(type));
    if (!object.template_)
        for (HookList& hooks : World::current().hooks_) hooks.Place(component);
    return component;
}

void TreeBuilder::Describe(SceneObject& object, std::string tag, int layer, bool active) {
    object.tag_ = std::move(tag);
    object.layer_ = layer;
    object.activeSelf_ = active;
}

void TreeBuilder::SetPlacement(Transform& transform, const Vec3& position, const Quat& rotation, const Vec3& scale,
                               bool isPlaced) {
    transform.localPosition_ = position;
    transform.localRotation_ = rotation;
    transform.localScale_ = scale;
    transform.placed_ |= isPlaced;
}

void TreeBuilder::SetScale(Transform& transform, const Vec3& scale) {
    transform.localScale_ = scale;
    transform.MarkMoved();
}

void TreeBuilder::SetEnabled(Component& component, bool enabled) {
    component.enabled_ = enabled;
}

void TreeBuilder::Finish() {
    finished_ = true;
    std::vector<Ref<SceneObject>> roots(roots_.begin(), roots_.end());
    for (SceneObject* root : roots_)
        root->ForEachInTree([](SceneObject& object) { object.transform_->ParentChanged(); });
    World::Assembly together;  // all trees are complete before the first hook runs
    for (const Ref<SceneObject>& root : roots)
        if (root) root->RefreshActive();
}

void TreeBuilder::Inherit(Object& heir, Object& old) {
    std::swap(heir.slot_, old.slot_);
    ObjectSlots::slots[heir.slot_].object = &heir;
    ObjectSlots::slots[old.slot_].object = &old;
}

void TreeBuilder::EndLife(SceneObject& root) {
    for (SceneObject* object : root.Tree()) {
        for (auto& component : object->components_) {
            if (!object->template_)
                for (HookList& hooks : World::current().hooks_) hooks.Remove(*component);
            component->EndLife();
        }
        object->EndLife();
    }
}

void TreeBuilder::Free(SceneObject& root) {
    for (SceneObject* object : root.Tree()) delete object;
}

}  // namespace engine
