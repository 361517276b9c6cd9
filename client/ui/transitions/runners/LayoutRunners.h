// Rows, columns and grids that open while what is in them fades in. Switched off half-way they are as they were.
#pragma once

#include "client/ui/transitions/runners/UICurveRunner.h"
#include "engine/ui/layout/LayoutGroup.h"

namespace client {

// Two curves: the spacing, from all children on one place to what it was, and the children's alpha.
template <class Group, int axis>
class LayoutSpaceRunner : public UICurveRunner {
public:
    using UICurveRunner::UICurveRunner;
    void OnUpdate(UITransitionBriskBehaviour& owner, float time) override;
    void OnDisable(UITransitionBriskBehaviour& owner) override { SetSpacing(m_OriginalSpacing); }
    void OnRecycle(UITransitionBriskBehaviour& owner) override;

protected:
    size_t curvesNeeded() const override { return 2; }
    bool Find(UITransitionBriskBehaviour& owner) override;

private:
    void SetSpacing(float spacing);
    Ref<Group> m_LayoutGroup;
    float m_OriginalSpacing = 0, m_SrcSpacing = -1;  // the latter: a child's size
};
using UICurveHorizontalLayoutGroupSpaceRunner = LayoutSpaceRunner<HorizontalLayoutGroup, 0>;
using UICurveVerticalLayoutGroupSpaceRunner = LayoutSpaceRunner<VerticalLayoutGroup, 1>;

// Three curves: width and height of the cells as shares of what they were, and the children's alpha.
class UICurveTransitionGridLayoutGroupRunner : public UICurveRunner {
public:
    using UICurveRunner::UICurveRunner;
    void OnUpdate(UITransitionBriskBehaviour& owner, float time) override;
    void OnDisable(UITransitionBriskBehaviour& owner) override { SetCellSize(m_OriginalCellSize); }
    void OnRecycle(UITransitionBriskBehaviour& owner) override;

protected:
    size_t curvesNeeded() const override { return 3; }
    bool Find(UITransitionBriskBehaviour& owner) override;

private:
    void SetCellSize(const Vec2& size);
    Ref<GridLayoutGroup> m_GridLayoutGroup;
    Vec2 m_OriginalCellSize;
};

}  // namespace client
