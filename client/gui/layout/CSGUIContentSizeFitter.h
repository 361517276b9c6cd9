// Fits its size to the content, rounded up if wanted, and can resize another rectangle within limits.
#pragma once

#include "client/Common.h"
#include "engine/ui/layout/ContentSizeFitter.h"

namespace client {

class CSGUIContentSizeFitter : public ContentSizeFitter {
public:
    Ref<RectTransform> target;
    Vec2 minSize = {}, maxSize = {};  // limits of the target; a maximum of 0 leaves that axis unchanged
    Vec2 expandSize = {};             // added to the target's size
    bool ceilToInt = false;

    void Arrange(int axis) override;

    BOOST_DESCRIBE_CLASS(CSGUIContentSizeFitter, (ContentSizeFitter), (target, minSize, maxSize, expandSize, ceilToInt),
                         (), ())
};

}  // namespace client
