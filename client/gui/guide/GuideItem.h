// Says where it is, as seen from another part of the interface.
#pragma once

#include "client/Common.h"
#include "engine/ui/Canvas.h"

namespace client {

class GuideItem : public Component {
public:
    // (0, 0) when it can't be seen from there.
    Vec2 GetLocalPosition(const Transform& transform) const;
    BOOST_DESCRIBE_CLASS(GuideItem, (Component), (GetLocalPosition), (), ())

private:
    mutable Ref<Canvas> m_Canvas;
};

}  // namespace client
