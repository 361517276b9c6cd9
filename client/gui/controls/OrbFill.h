// A round vessel, and how high the liquid stands in it: health and mana beside the skills.
//
//     orb.SetFill(0.4f);      // it sinks there; its surface is as wide as the vessel is at that height
#pragma once

#include "client/Common.h"
#include "engine/ui/UIImage.h"

namespace client {

class OrbFill : public Component {
public:
    Ref<UIImage> liquid;         // round, and filled from below; that on the same object, if not said otherwise
    Ref<RectTransform> surface;  // a line of light on it, inside the liquid
    float Speed = 1;             // vessels a second; 0: at once

    void SetFill(float share);
    float Fill() const { return target_; }

    void Awake() override;
    void Update() override;
    BOOST_DESCRIBE_CLASS(OrbFill, (Component), (liquid, surface, Speed, SetFill), (), ())

private:
    void Show(float level);
    float target_ = 1, level_ = 1;
    bool isSet_ = false;  // maybe before it wakes
};

}  // namespace client
