#include "client/ui/sprites/SortOrderedRenderAgent.h"

#include "engine/render/Renderer.h"

namespace client {

void SortOrderedRenderAgent::SetRoot(SceneObject& Root) {
    _uiRoot = &Root;
    if (!Root.GetComponent<SortOrderedRenderAgent>()) Root.AddComponent<SortOrderedRenderAgent>();
}

void SortOrderedRenderAgent::Awake() {
    _canvas = GetComponent<Canvas>();
    if (!_canvas && isUI) _canvas = &sceneObject().AddComponent<Canvas>();
}

void SortOrderedRenderAgent::LateUpdate() {
    if (!std::exchange(_refreshAllFlag, false)) return;
    const Canvas* canvas = _uiRoot ? _uiRoot->GetComponent<Canvas>() : nullptr;
    if (!canvas) return;
    _order = canvas->sortingOrder();
    for (SortOrderedRenderAgent* agent : _uiRoot->GetComponentsInChildren<SortOrderedRenderAgent>())
        agent->Refresh(canvas->sortingLayerName());
}

void SortOrderedRenderAgent::Refresh(const std::string& sortingLayerName) {
    order_ = _order++;
    if (_canvas) {
        _canvas->SetOverrideSorting(true);
        _canvas->SetSortingOrder(order_);
        _canvas->SetSortingLayerName(sortingLayerName);
        return;
    }
    for (Renderer* renderer : sceneObject().GetComponentsInChildren<Renderer>()) {
        renderer->SetSortingLayerName(sortingLayerName);
        renderer->SetSortingOrder(order_);
    }
}

}  // namespace client
