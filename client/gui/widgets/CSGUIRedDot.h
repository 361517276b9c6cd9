// A dot that signals news. It shows their number if there are at least two.
//
//     dot.SetRedDotNum(3);       // shows "3"; 1 only shows the dot, 0 hides it
#pragma once

#include "client/gui/windows/CSGUIVisibleModule.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/text/Text.h"

namespace client {

enum class RedDotType { Simple = 1, Number = 2 };
BOOST_DESCRIBE_ENUM(RedDotType, Simple, Number)

class CSGUIRedDot : public Component {
public:
    HideType hideType = HideType::scale;
    RedDotType redDotType = RedDotType::Simple;
    Ref<UIImage> image;
    Ref<Text> numLabel;

    int redDotNum() const { return redDotNum_; }
    void SetRedDotNum(int value);
    void SetVisible(bool value, bool forceUpdate = false);

    BOOST_DESCRIBE_CLASS(CSGUIRedDot, (Component),
                         (hideType, redDotType, image, numLabel, redDotNum, SetRedDotNum, SetVisible), (), ())

private:
    int redDotNum_ = 0;
    std::optional<bool> m_IsVisibled;  // whether the dot is shown; nullopt: as in the template
};

}  // namespace client
