// A transition defined by curves over the time from 0 to 1. Each runner defines how many curves it needs and what they
// mean.
#pragma once

#include "client/ui/transitions/UITransitionConfig.h"
#include "engine/math/Curve.h"

namespace client {

class UICurveTransitionConfig : public UITransitionConfig {
public:
    std::vector<AnimationCurve> animationCurves;
    int direction = 0;                                      // lists: factor for the cells' offset; its sign is the side
    bool enableHorizontal = false, enableVertical = false;  // panels: the axes they move along

    std::unique_ptr<UITransitionRunner> CreateRunner() const override;

    BOOST_DESCRIBE_CLASS(UICurveTransitionConfig, (UITransitionConfig),
                         (animationCurves, direction, enableHorizontal, enableVertical), (), ())
};

// For the cells of a list that slide in.
class UICurveTransitionConfig_UDLR : public UICurveTransitionConfig {
public:
    int LRorUD = -1;     // above 0: vertically; else horizontally
    float offset = 250;  // distance from which they slide in

    BOOST_DESCRIBE_CLASS(UICurveTransitionConfig_UDLR, (UICurveTransitionConfig), (LRorUD, offset), (), ())
};

}  // namespace client
