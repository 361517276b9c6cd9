// A round vessel filled with liquid, as for health and mana:
//
//     orb.SetFill(0.4f);      // the level moves there; the surface line is as wide as the vessel at that height
#pragma once

#include "client/Common.h"
#include "engine/ui/UIImage.h"

namespace client {

class OrbFill : public Component {
public:
    Ref<UIImage> liquid;         // round, filled from below; defaults to the image on the same object
    Ref<RectTransform> surface;  // the surface line; a child of `liquid`
    float Speed = 1;             // share of the vessel a second; 0: at once

    void SetFill(float share);
    float Fill() const { return target_; }

    void Awake() override;
    void Update() override;
    BOOST_DESCRIBE_CLASS(OrbFill, (Component), (liquid, surface, Speed, SetFill), (), ())

private:
    void Show(float level);
    float target_ = 1, level_ = 1;
    bool isSet_ = false;  // SetFill has been called, perhaps before Awake
};

}  // namespace client
