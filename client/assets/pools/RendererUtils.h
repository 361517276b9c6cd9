// Sets the render layer, visibility or shader properties of all renderers of an object, through the renderer groups on
// it and below it.
#pragma once

#include "client/assets/pools/RendererGroup.h"
#include "client/common/ComponentsBelow.h"

namespace client {

struct RendererUtils {
    // These functions apply to all groups below the object, inactive ones included.
    static void SetRendererGroupLayer(const SceneObject& object, int layer) {
        ForEachGroup(object, [layer](RendererGroupBehaviour& group) { group.SetRendererLayer(layer); });
    }
    static void SetRendererGroupEnable(const SceneObject& object, bool flag) {
        ForEachGroup(object, [flag](RendererGroupBehaviour& group) { group.SetRendererEnable(flag); });
    }
    static void SetRendererGroupPropertyBlock(const SceneObject& object, const PropertyBlock* block) {
        ForEachGroup(object, [block](RendererGroupBehaviour& group) { group.SetRendererPropertyBlock(block); });
    }
    template <class Call>
    static void ForEachGroup(const SceneObject& object, Call call) {
        for (RendererGroupBehaviour* group : ComponentsBelow<RendererGroupBehaviour>(object, true)) call(*group);
    }

    // Adds a renderer group to the object if it has none.
    static void InitRendererLayer(SceneObject& object, int layer) {
        auto& group = object.GetOrAddComponent<RendererGroupBehaviour>();
        if (!group.rendererGroup()) group.CacheRenderers();
        group.SetRendererLayer(layer);
    }
};

}  // namespace client
