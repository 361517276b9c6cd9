#include "client/effects/play/SortOrderedRenderAgent.h"

#include "engine/render/Renderer.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

void SortOrderedRenderAgent::SetRoot(SceneObject& Root) {
    _uiRoot = &Root;
    if (!Root.GetComponent<SortOrderedRenderAgent>()) Root.AddComponent<SortOrderedRenderAgent>();
}

void SortOrderedRenderAgent::Awake() {
    if (isUIEffect) {
        CurUIEffectObj = &sceneObject();
        return;
    }
    _canvas = GetComponent<Canvas>();
    if (_canvas || !isUI) return;
    _canvas = &sceneObject().AddComponent<Canvas>();
    sceneObject().AddComponent<GraphicRaycaster>();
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

// ---- graphics that cover an effect

void SortOrderedRenderAgent::CheckUIEffectPosCoverUI() {
    const Transform* parent = CurUIEffectObj ? CurUIEffectObj->transform().parent() : nullptr;
    const Graphic* below = parent ? parent->GetComponent<Graphic>() : nullptr;
    const Canvas* canvas = below ? below->canvas() : nullptr;
    if (!canvas) return;
    const Vec2 place = ScreenPlace::Of(CurUIEffectObj->transform().position(), canvas->camera());
    std::vector<Graphic*> above;
    GetRaycastGraphic(*canvas, canvas->camera(), place, above, below->depth());
    for (Graphic* graphic : above)
        if (!graphic->GetComponent<SortOrderedRenderAgent>())
            graphic->sceneObject().AddComponent<SortOrderedRenderAgent>(
                [](SortOrderedRenderAgent& agent) { agent.isUI = true; });
}

void SortOrderedRenderAgent::GetRaycastGraphic(const Canvas& canvas, Camera* eventCamera, const Vec2& pointerPosition,
                                               std::vector<Graphic*>& results, int depth) {
    for (Graphic* graphic : canvas.sceneObject().GetComponentsInChildren<Graphic>())
        if (graphic->canvas() == &canvas && graphic->depth() > depth &&
            ScreenPlace::Contains(graphic->rectTransform(), pointerPosition, eventCamera) &&
            graphic->IsRaycastLocationValid(pointerPosition, eventCamera))
            results.push_back(graphic);
}

}  // namespace client
