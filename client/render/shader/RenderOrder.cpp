#include "client/render/shader/RenderOrder.h"

#include "engine/core/SceneObject.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Canvas.h"

namespace client {

void RenderOrder::Start() {
    if (isUI) {
        Canvas& canvas = sceneObject().GetOrAddComponent<Canvas>();
        canvas.SetOverrideSorting(true);
        canvas.SetSortingOrder(sortingOrder);
        return canvas.SetSortingLayerName(sortingLayerName);
    }
    for (Renderer* renderer : sceneObject().GetComponentsInChildren<Renderer>()) {
        renderer->SetSortingLayerName(sortingLayerName);
        renderer->SetSortingOrder(sortingOrder);
    }
}

}  // namespace client
