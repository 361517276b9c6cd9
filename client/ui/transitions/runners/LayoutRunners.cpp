#include "client/ui/transitions/runners/LayoutRunners.h"

#include "client/ui/transitions/runners/ChildrenRunners.h"
#include "engine/core/SceneObject.h"

namespace client {

template <class Group, int axis>
bool LayoutSpaceRunner<Group, axis>::Find(UITransitionBriskBehaviour& owner) {
    if (!m_LayoutGroup) {
        m_LayoutGroup = owner.GetComponent<Group>();
        if (!m_LayoutGroup) return Refuse(owner, "Component " + TypeOf<Group>().shortName);
        m_OriginalSpacing = m_LayoutGroup->spacing;
    }
    if (owner.transform().childCount() == 0) return false;
    const Vec2& first = RectTransform::Of(owner.transform().Child(0).sceneObject()).size();
    m_SrcSpacing = axis == 0 ? first.x : first.y;
    return true;
}

template <class Group, int axis>
void LayoutSpaceRunner<Group, axis>::OnUpdate(UITransitionBriskBehaviour& owner, float time) {
    time = std::clamp(time, 0.0f, 1.0f);
    SetSpacing((m_SrcSpacing + m_OriginalSpacing) * Curve(0, time) - m_SrcSpacing);
    UICurveChildrenFader::ApplyChildrenFader(owner, curves()[1], time, owner.transform());
}

template <class Group, int axis>
void LayoutSpaceRunner<Group, axis>::SetSpacing(float spacing) {
    if (!m_LayoutGroup || m_LayoutGroup->spacing == spacing) return;
    m_LayoutGroup->spacing = spacing;
    m_LayoutGroup->Changed();
}

template <class Group, int axis>
void LayoutSpaceRunner<Group, axis>::OnRecycle(UITransitionBriskBehaviour& owner) {
    UICurveRunner::OnRecycle(owner);
    m_LayoutGroup = nullptr;
    m_OriginalSpacing = 0;
    m_SrcSpacing = -1;
}

template class LayoutSpaceRunner<HorizontalLayoutGroup, 0>;
template class LayoutSpaceRunner<VerticalLayoutGroup, 1>;

// ---- UICurveTransitionGridLayoutGroupRunner

bool UICurveTransitionGridLayoutGroupRunner::Find(UITransitionBriskBehaviour& owner) {
    if (!m_GridLayoutGroup) {
        m_GridLayoutGroup = owner.GetComponent<GridLayoutGroup>();
        if (!m_GridLayoutGroup) return Refuse(owner, "Component GridLayoutGroup");
        m_OriginalCellSize = m_GridLayoutGroup->cellSize;
    }
    return owner.transform().childCount() > 0;
}

void UICurveTransitionGridLayoutGroupRunner::OnUpdate(UITransitionBriskBehaviour& owner, float time) {
    time = std::clamp(time, 0.0f, 1.0f);
    SetCellSize(m_OriginalCellSize * Vec2{Curve(0, time), Curve(1, time)});
    UICurveChildrenFader::ApplyChildrenFader(owner, curves()[2], time, owner.transform());
}

void UICurveTransitionGridLayoutGroupRunner::SetCellSize(const Vec2& size) {
    if (!m_GridLayoutGroup || m_GridLayoutGroup->cellSize == size) return;
    m_GridLayoutGroup->cellSize = size;
    m_GridLayoutGroup->Changed();
}

void UICurveTransitionGridLayoutGroupRunner::OnRecycle(UITransitionBriskBehaviour& owner) {
    UICurveRunner::OnRecycle(owner);
    m_GridLayoutGroup = nullptr;
}

}  // namespace client
