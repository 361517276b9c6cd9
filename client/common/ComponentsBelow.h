// What GetComponentsInChildren finds, in less time in figures: their bones are many and have nothing but a place.
//
//     for (RendererGroupBehaviour* group : ComponentsBelow<RendererGroupBehaviour>(model, true)) ...
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace client {

template <class T>
std::vector<T*> ComponentsBelow(const SceneObject& object, bool withInactive = false) {
    static_assert(!std::is_base_of_v<Transform, T>);
    std::vector<T*> all;
    object.ForEachInTree([&](const SceneObject& each) {
        if (each.components().size() == 1 || !(withInactive || each.activeInHierarchy())) return;
        for (T* found : each.GetComponents<T>()) all.push_back(found);
    });
    return all;
}

}  // namespace client
