// A movement drawn by curves over 0 to 1. How many there must be, and what they mean, says each runner.
#pragma once

#include "client/ui/transitions/UITransitionConfig.h"
#include "engine/math/Curve.h"

namespace client {

class UICurveTransitionConfig : public UITransitionConfig {
public:
    std::vector<AnimationCurve> animationCurves;
    int direction = 0;  // of the cells of a list: from which side, and how many times the way
    bool enableHorizontal = false, enableVertical = false;  // where a panel that fades moves to

    std::unique_ptr<UITransitionRunner> CreateRunner() const override;

    BOOST_DESCRIBE_CLASS(UICurveTransitionConfig, (UITransitionConfig),
                         (animationCurves, direction, enableHorizontal, enableVertical), (), ())
};

// For the cells of a list.
class UICurveTransitionConfig_UDLR : public UICurveTransitionConfig {
public:
    int LRorUD = -1;     // above 0 they come from above or below, else from a side
    float offset = 250;  // and from how far

    BOOST_DESCRIBE_CLASS(UICurveTransitionConfig_UDLR, (UICurveTransitionConfig), (LRorUD, offset), (), ())
};

}  // namespace client
