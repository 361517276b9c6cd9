// A faster GetComponentsInChildren for character models, which have many bones with nothing but a transform.
//
//     for (RendererGroupBehaviour* group : ComponentsBelow<RendererGroupBehaviour>(model, true)) ...
//     ForEachBelow<Renderer>(model, [&](Renderer& each) { all.push_back(&each); });    // must not change the hierarchy
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace client {

template <class T, class Call>
void ForEachBelow(const SceneObject& object, Call call, bool withInactive = false) {
    static_assert(!std::is_base_of_v<Transform, T>);
    object.ForEachInTree([&](const SceneObject& each) {
        if (each.components().size() == 1 || !(withInactive || each.activeInHierarchy())) return;
        for (const std::unique_ptr<Component>& component : each.components())
            if (T* found = engine::detail::As<T>(*component)) call(*found);
    });
}

template <class T>
std::vector<T*> ComponentsBelow(const SceneObject& object, bool withInactive = false) {
    std::vector<T*> all;
    ForEachBelow<T>(object, [&](T& found) { all.push_back(&found); }, withInactive);
    return all;
}

}  // namespace client
