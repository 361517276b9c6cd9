// Rows, columns and grids that spread out while their children fade in. When they are deactivated half-way, the layout
// is restored.
#pragma once

#include "client/ui/transitions/runners/UICurveRunner.h"
#include "engine/ui/layout/LayoutGroup.h"

namespace client {

// Spreads out a row or column while its children fade in. Needs two curves: the spacing, from 0 (all children in one
// place) to 1 (the original spacing), and the children's alpha.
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
    // m_SrcSpacing: size of a child; a spacing of minus this size puts all children in one place
    float m_OriginalSpacing = 0, m_SrcSpacing = -1;
};
using UICurveHorizontalLayoutGroupSpaceRunner = LayoutSpaceRunner<HorizontalLayoutGroup, 0>;
using UICurveVerticalLayoutGroupSpaceRunner = LayoutSpaceRunner<VerticalLayoutGroup, 1>;

// Animates the cells of a grid. Needs three curves: width and height of the cells as shares of the original size, and
// the children's alpha.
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
