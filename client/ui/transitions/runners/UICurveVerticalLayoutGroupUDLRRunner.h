// Slides the cells of a list in from one side, one after the other. Needs two curves: each cell's progress and alpha.
#pragma once

#include "client/ui/transitions/runners/UICurveRunner.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"

namespace client {

class UICurveVerticalLayoutGroupUDLRRunner : public UICurveRunner {
public:
    using UICurveRunner::UICurveRunner;
    void OnEnable(UITransitionBriskBehaviour& owner) override;  // hides the list until the first update
    void OnDisable(UITransitionBriskBehaviour& owner) override;
    void OnUpdate(UITransitionBriskBehaviour& owner, float time) override;
    void OnRecycle(UITransitionBriskBehaviour& owner) override;

protected:
    size_t curvesNeeded() const override { return 2; }
    bool Find(UITransitionBriskBehaviour& owner) override;

private:
    struct Cell {
        Ref<CanvasGroup> group;
        Ref<RectTransform> inside;
    };
    void FindCells(const Transform& list);

    Ref<CanvasGroup> m_LayoutCanvasGroup;
    std::vector<Cell> cells_;  // the cells of the list, found anew each time the transition starts
    int children_ = 0;         // number of active children when cells_ was filled, including those that aren't cells
};

}  // namespace client
