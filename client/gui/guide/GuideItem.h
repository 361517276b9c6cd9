// Tells scripts where an object is in the space of another UI element, for example to place a tutorial's hint.
#pragma once

#include "client/Common.h"
#include "engine/ui/Canvas.h"

namespace client {

class GuideItem : public Component {
public:
    // Returns this object's position in the space of `transform`, or (0, 0) if it can't be determined.
    Vec2 GetLocalPosition(const Transform& transform) const;
    BOOST_DESCRIBE_CLASS(GuideItem, (Component), (GetLocalPosition), (), ())

private:
    mutable Ref<Canvas> m_Canvas;
};

}  // namespace client
