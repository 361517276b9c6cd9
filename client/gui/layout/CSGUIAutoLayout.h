// Places a panel beside an icon, on the side where the screen has more room.
//
//     layout.AutoLayoutByPosition(iconOnScreen);
#pragma once

#include "client/Common.h"
#include "engine/ui/RectTransform.h"

namespace client {

class CSGUIAutoLayout : public Component {
public:
    enum eLayoutType { eAuto = 0, eCenter = 1, eFix = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(eLayoutType, eAuto, eCenter, eFix)

    eLayoutType layoutType = eAuto;
    // self_transform is the panel; LocateAtCenter moves it to the position of parent_transform
    Ref<RectTransform> parent_transform, self_transform;
    Vec3 fixPosition = {};
    float slotItemWidth = 94, slotItemHeight = 94;
    bool IsShowLinkPanel = true;  // leaves room for a second panel on its left
    float linkPanelWidth = 220, IconWidth = 94, IconHeight = 94, LayoutSize = 220;

    void LocateAtCenter();
    // Place the panel beside the icon whose centre is at `p` on the screen. AutoLayoutByPosition expects the panel's
    // pivot in its centre; AutoLayoutByAnchor moves the pivot to the corner next to the icon.
    void AutoLayoutByPosition(const Vec3& p);
    void AutoLayoutByAnchor(const Vec3& p);
    // Returns the quarter of the screen: 0 lower left (and on the dividing lines), 1 lower right, 2 upper right, 3
    // upper left.
    static int GetQuadrant(const Vec3& p);

    BOOST_DESCRIBE_CLASS(CSGUIAutoLayout, (Component),
                         (layoutType, parent_transform, self_transform, fixPosition, slotItemWidth, slotItemHeight,
                          IsShowLinkPanel, linkPanelWidth, IconWidth, IconHeight, LayoutSize, LocateAtCenter,
                          AutoLayoutByPosition, AutoLayoutByAnchor),
                         (), ())

private:
    void MoveTo(const Vec2& screen);
};

}  // namespace client
