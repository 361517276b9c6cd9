#include "client/ui/transitions/runners/UICurveVerticalLayoutGroupUDLRRunner.h"

#include "engine/ui/controls/RecyclingList.h"
#include "engine/ui/layout/LayoutGroup.h"

namespace client {

bool UICurveVerticalLayoutGroupUDLRRunner::Find(UITransitionBriskBehaviour& owner) {
    if (!dynamic_cast<UICurveTransitionConfig_UDLR*>(curveConfig.get()))
        return Refuse(owner, "UICurveTransitionConfig_UDLR");
    // A recycling list needs no layout group: it places its cells itself.
    if (!owner.GetComponent<VerticalLayoutGroup>() && !owner.sceneObject().GetComponentInParent<RecyclingList>(true))
        return Refuse(owner, "Component VerticalLayoutGroup");
    m_LayoutCanvasGroup = &owner.sceneObject().GetOrAddComponent<CanvasGroup>();
    return owner.transform().childCount() > 0;
}

void UICurveVerticalLayoutGroupUDLRRunner::OnEnable(UITransitionBriskBehaviour& owner) {
    OnDisable(owner);
    if (m_LayoutCanvasGroup) m_LayoutCanvasGroup->SetAlpha(0);
}

// Shows the list and its present cells. The next transition may have others, and these would stay half transparent.
void UICurveVerticalLayoutGroupUDLRRunner::OnDisable(UITransitionBriskBehaviour& owner) {
    if (m_LayoutCanvasGroup && (!cells_.empty() || m_LayoutCanvasGroup->alpha() == 0)) OnUpdate(owner, 1);
    cells_.clear();
}

void UICurveVerticalLayoutGroupUDLRRunner::OnRecycle(UITransitionBriskBehaviour& owner) {
    UICurveRunner::OnRecycle(owner);
    m_LayoutCanvasGroup = nullptr;
    cells_.clear();
}

// Sorts the cells by their entries, since the children of a scrolled recycling list are in no fixed order. Inactive
// cells are skipped.
void UICurveVerticalLayoutGroupUDLRRunner::FindCells(const Transform& list) {
    std::vector<ListCell*> shown;
    children_ = 0;
    for (Transform* child : list.children()) {
        if (!child->sceneObject().activeSelf()) continue;
        ++children_;
        ListCell* cell = child->GetComponent<ListCell>();
        if (cell && child->childCount() > 0) shown.push_back(cell);
    }
    std::stable_sort(shown.begin(), shown.end(), [](auto* a, auto* b) { return a->dataIndex < b->dataIndex; });
    for (ListCell* cell : shown) {
        RectTransform& inside = RectTransform::Of(cell->transform().Child(0).sceneObject());
        inside.SetPivot({0, 0.5f});
        cells_.push_back({&cell->sceneObject().GetOrAddComponent<CanvasGroup>(), &inside});
    }
}

void UICurveVerticalLayoutGroupUDLRRunner::OnUpdate(UITransitionBriskBehaviour& owner, float time) {
    if (m_LayoutCanvasGroup->alpha() == 0) m_LayoutCanvasGroup->SetAlpha(1);
    if (cells_.empty()) FindCells(owner.transform());
    const auto& way = static_cast<const UICurveTransitionConfig_UDLR&>(*curveConfig);
    for (size_t i = 0; i < cells_.size(); ++i) {
        const Cell& cell = cells_[i];
        if (!cell.group || !cell.inside) continue;
        const float own = StaggeredTime(std::clamp(time, 0.0f, 1.0f), int(i), std::max(children_, 1));
        cell.group->SetAlpha(Curve(1, own));
        const float distance = way.offset * (1 - Curve(0, own)) * float(way.direction);
        Vec3 place = cell.inside->anchoredPosition3D();
        (way.LRorUD > 0 ? place.y : place.x) = distance;
        cell.inside->SetAnchoredPosition3D(place);
    }
}

}  // namespace client
