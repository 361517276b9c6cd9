// A panel that fades in while it slides to its place. Needs up to three curves: the alpha, and the horizontal and
// vertical offset in widths and heights of the panel.
#pragma once

#include "client/ui/transitions/runners/UICurveRunner.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"

namespace client {

class UICurveFadeAndTranslation : public UICurveRunner {
public:
    using UICurveRunner::UICurveRunner;
    void OnUpdate(UITransitionBriskBehaviour& owner, float time) override;
    void OnRecycle(UITransitionBriskBehaviour& owner) override;

protected:
    size_t curvesNeeded() const override {
        return curveConfig->enableVertical ? 3 : curveConfig->enableHorizontal ? 2 : 1;
    }
    bool Find(UITransitionBriskBehaviour& owner) override;

private:
    Ref<RectTransform> m_TargetTransform;
    Ref<CanvasGroup> m_CanvasGroup;
    bool m_FirstTimeUpdate = true;  // the first update takes the present position as the panel's place
};

}  // namespace client
