// As large as its content, in whole units if wanted; and another rectangle follows within limits.
#pragma once

#include "client/Common.h"
#include "engine/ui/layout/ContentSizeFitter.h"

namespace client {

class CSGUIContentSizeFitter : public ContentSizeFitter {
public:
    Ref<RectTransform> target;
    Vec2 minSize = {}, maxSize = {};  // of the target; it keeps an axis whose largest size is 0
    Vec2 expandSize = {};             // that it gets in addition
    bool ceilToInt = false;

    void Arrange(int axis) override;

    BOOST_DESCRIBE_CLASS(CSGUIContentSizeFitter, (ContentSizeFitter), (target, minSize, maxSize, expandSize, ceilToInt),
                         (), ())
};

}  // namespace client
