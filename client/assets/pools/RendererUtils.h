// Settings for everything that is drawn of an object.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Renderer.h"

namespace client {

struct RendererUtils {
    // Puts the object and all its renderers, resting ones too, on a layer.
    static void InitRendererLayer(SceneObject& object, int layer) {
        object.SetLayer(layer);
        for (Renderer* renderer : object.GetComponentsInChildren<Renderer>(true))
            renderer->sceneObject().SetLayer(layer);
    }
};

}  // namespace client
