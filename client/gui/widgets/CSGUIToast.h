// A toast slides in from an edge of the screen, stays for a while, slides back and destroys itself.
#pragma once

#include "client/Common.h"
#include "engine/ui/RectTransform.h"

namespace client {

class CSGUIToast : public Component {
public:
    float speed = 1;      // units a second
    float delay = 1;      // seconds on the screen
    float direction = 1;  // 1 from above, -1 from below
    Ref<RectTransform> contentRectTransform;

    void Start() override;

    BOOST_DESCRIBE_CLASS(CSGUIToast, (Component), (speed, delay, direction, contentRectTransform), (), ())
};

}  // namespace client
