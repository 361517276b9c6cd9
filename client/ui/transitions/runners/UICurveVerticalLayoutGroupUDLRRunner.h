// The cells of a list slide in from one side, one after the other. Two curves: how far each has come, and its alpha.
#pragma once

#include "client/ui/transitions/runners/UICurveRunner.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"

namespace client {

class UICurveVerticalLayoutGroupUDLRRunner : public UICurveRunner {
public:
    using UICurveRunner::UICurveRunner;
    void OnEnable(UITransitionBriskBehaviour& owner) override;  // hides the list until the first step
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
    std::vector<Cell> cells_;  // of this play
    int children_ = 0;         // of the list then, cells or not
};

}  // namespace client
