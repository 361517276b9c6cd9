// Copies templates and live objects.
//
//     SceneObject& lamp = Instantiate(lampTemplate);                                    // in the active scene
//     Instantiate(slot, {.parent = &list.transform()});                                // keeps its local placement
//     Instantiate(arrow, {.position = bow.position(), .rotation = aim, .inactive = true});
//     Bullet& bullet = Instantiate(bulletTemplate);                                    // returns the copy's Bullet
//
// Saved fields are copied, references inside the tree lead to the copy's own parts, all other state is fresh. The root
// is named "<original>(Clone)". Hooks run inside the call, parents first, once the whole tree is complete.
#pragma once

#include "engine/core/Asset.h"
#include "engine/core/SceneObject.h"

namespace engine {

struct Placing {
    Transform* parent = nullptr;
    // Whether the original's local placement is used as a local one below the parent, or as a placement in the world.
    Placement keep = Placement::Local;
    std::optional<Vec3> position;  // in the world; replaces the original's
    std::optional<Quat> rotation;
    bool inactive = false;  // the copy is inactive, so no hook runs yet
};

SceneObject& Instantiate(const SceneObject& original, const Placing& placing = {});
Component& Instantiate(const Component& original, const Placing& placing = {});

template <class T>
    requires(std::is_base_of_v<Component, T> && !std::is_same_v<Component, T>)
T& Instantiate(const T& original, const Placing& placing = {}) {
    return static_cast<T&>(Instantiate(static_cast<const Component&>(original), placing));
}

// Copies a data asset, for callers that want to change it.
Strong<Asset> Instantiate(const Asset& original);
template <class T>
    requires(std::is_base_of_v<Asset, T> && !std::is_same_v<Asset, T>)
Strong<T> Instantiate(const T& original) {
    return Strong<T>(static_cast<T*>(Instantiate(static_cast<const Asset&>(original)).get()));
}

}  // namespace engine
