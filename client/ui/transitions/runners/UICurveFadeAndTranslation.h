// A whole panel that fades in while it slides to its place: the curves of its alpha, of the way to the side and of the
// way up. Both ways are counted in the panel's own size.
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
    bool m_FirstTimeUpdate = true;  // then the panel stands where it belongs
};

}  // namespace client
