// Base of all transitions by curves. If the config has too few curves, the component is disabled.
#pragma once

#include "client/ui/transitions/UICurveTransitionConfig.h"
#include "client/ui/transitions/UITransitionBriskBehaviour.h"

namespace client {

class UICurveRunner : public UITransitionRunner {
public:
    using UITransitionRunner::UITransitionRunner;

    void OnCreate(UITransitionConfig& config) override;
    void OnRecycle(UITransitionBriskBehaviour& owner) override { curveConfig = nullptr; }
    bool OnInitialize(UITransitionBriskBehaviour& owner) final;

protected:
    virtual size_t curvesNeeded() const = 0;
    virtual bool Find(UITransitionBriskBehaviour& owner) = 0;  // finds the objects to move

    const std::vector<AnimationCurve>& curves() const { return curveConfig->animationCurves; }
    float Curve(size_t number, float time) const { return curves()[number].Evaluate(time); }
    // Logs what is missing and disables the component.
    static bool Refuse(UITransitionBriskBehaviour& owner, const std::string& missing);

    Strong<UICurveTransitionConfig> curveConfig;
};

}  // namespace client
