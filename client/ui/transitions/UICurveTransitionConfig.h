// A transition defined by curves over the time from 0 to 1. Each runner defines how many curves it needs and what they
// mean.
#pragma once

#include "client/ui/transitions/UITransitionConfig.h"
#include "engine/math/Curve.h"

namespace client {

class UICurveTransitionConfig : public UITransitionConfig {
public:
    std::vector<AnimationCurve> animationCurves;
    // for lists: factor for the cells' offset; the sign selects the side
    int direction = 0;
    bool enableHorizontal = false, enableVertical = false;  // panels: the axes they move along

    std::unique_ptr<UITransitionRunner> CreateRunner() const override;

    BOOST_DESCRIBE_CLASS(UICurveTransitionConfig, (UITransitionConfig),
                         (animationCurves, direction, enableHorizontal, enableVertical), (), ())
};

// A transition for lists whose cells slide in.
class UICurveTransitionConfig_UDLR : public UICurveTransitionConfig {
public:
    int LRorUD = -1;     // above 0: the cells slide in vertically, otherwise horizontally
    float offset = 250;  // distance from which the cells slide in

    BOOST_DESCRIBE_CLASS(UICurveTransitionConfig_UDLR, (UICurveTransitionConfig), (LRorUD, offset), (), ())
};

}  // namespace client
