// Computes its position relative to another part of the interface.
#pragma once

#include "client/Common.h"
#include "engine/ui/Canvas.h"

namespace client {

class GuideItem : public Component {
public:
    // Returns (0, 0) if the position can't be determined.
    Vec2 GetLocalPosition(const Transform& transform) const;
    BOOST_DESCRIBE_CLASS(GuideItem, (Component), (GetLocalPosition), (), ())

private:
    mutable Ref<Canvas> m_Canvas;
};

}  // namespace client
