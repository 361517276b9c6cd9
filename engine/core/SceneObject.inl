// The search functions of SceneObject.h.
#pragma once

#include "engine/core/Transform.h"
#include "engine/core/Type.h"

namespace engine {

namespace detail {
// Returns the component as a T, or null. Comparing exact types is faster than dynamic_cast, so that comes first.
template <class T>
T* As(Component& component) {
    if constexpr (std::is_base_of_v<Component, T>) {
        if (typeid(component) == typeid(T)) return static_cast<T*>(&component);
        if constexpr (std::is_final_v<T>) return nullptr;
    }
    return dynamic_cast<T*>(&component);
}
}  // namespace detail

template <class F>
void SceneObject::ForEachInTree(F visit) const {
    visit(const_cast<SceneObject&>(*this));
    for (Transform* child : transform_->children()) child->sceneObject().ForEachInTree(visit);
}

template <class T>
T* SceneObject::GetComponent() const {
    for (const std::unique_ptr<Component>& component : components_)
        if (T* found = detail::As<T>(*component)) return found;
    return nullptr;
}

template <class T>
std::vector<T*> SceneObject::GetComponents() const {
    std::vector<T*> all;
    for (const std::unique_ptr<Component>& component : components_)
        if (T* found = detail::As<T>(*component)) all.push_back(found);
    return all;
}

template <class T>
T* SceneObject::GetComponentInParent(bool withInactive) const {
    for (Transform* at = transform_; at; at = at->parent())
        if (withInactive || template_ || at->sceneObject().activeInHierarchy_)
            if (T* found = at->sceneObject().GetComponent<T>()) return found;
    return nullptr;
}

template <class T>
std::vector<T*> SceneObject::GetComponentsInChildren(bool withInactive) const {
    std::vector<T*> all;
    ForEachInTree([&](SceneObject& object) {
        if (!withInactive && !template_ && !object.activeInHierarchy_) return;
        for (const std::unique_ptr<Component>& component : object.components_)
            if (T* found = detail::As<T>(*component)) all.push_back(found);
    });
    return all;
}

template <class T>
T* SceneObject::GetComponentInChildren(bool withInactive) const {
    if (withInactive || template_ || activeInHierarchy_)
        if (T* found = GetComponent<T>()) return found;
    for (Transform* child : transform_->children())
        if (T* found = child->sceneObject().GetComponentInChildren<T>(withInactive)) return found;
    return nullptr;
}

template <class T>
T* SceneObject::FindComponent() {
    T* found = nullptr;
    ForEachActive([&](SceneObject& object) { return (found = object.GetComponent<T>()) != nullptr; });
    return found;
}

template <class T>
std::vector<T*> SceneObject::FindComponents() {
    std::vector<T*> all;
    ForEachActive([&](SceneObject& object) {
        for (T* each : object.GetComponents<T>()) all.push_back(each);
        return false;
    });
    return all;
}

template <class T>
T* Component::GetComponent() const {
    return sceneObject().GetComponent<T>();
}

}  // namespace engine
