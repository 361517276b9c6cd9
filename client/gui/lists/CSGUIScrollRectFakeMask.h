// Shades at the edges of a scroll view that hint at more content. Each fades out when its end is reached.
#pragma once

#include "client/Common.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/controls/ScrollRect.h"

namespace client {

class CSGUIScrollRectFakeMask : public Component {
public:
    // Scroll positions from which on the end of the content counts as reached. On the horizontal axis, 0 is the left end
    // of the content and 1 its right end; `m_Left` nevertheless is the position near the right end.
    float m_Top = 0.9f, m_Bottom = 0.1f, m_Left = 0.9f, m_Right = 0.1f;
    Ref<ScrollRect> m_ScrollRect;  // defaults to the nearest one on this object or its parents
    // the images of one axis are only used if both are set
    Ref<Graphic> m_TopImage, m_BottomImage, m_LeftImage, m_RightImage;
    bool isHideMaskWhenStop = false;
    float m_FadeDuration = 0.5f;

    void Start() override;
    void LateUpdate() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(CSGUIScrollRectFakeMask, (Component),
                         (m_Top, m_Bottom, m_Left, m_Right, m_ScrollRect, m_TopImage, m_BottomImage, m_LeftImage,
                          m_RightImage, isHideMaskWhenStop, m_FadeDuration),
                         (), ())

private:
    struct Pair {
        // the shades at both ends of an axis: `high` fades out at the scroll position 1, `low` at 0
        Ref<Graphic> high, low;
        Tween highFade, lowFade;
        bool isSupported() const { return high && low; }
    };
    void OnScroll(Vec2 position);
    void Show(Pair& pair, bool high, bool low);
    Pair vertical_, horizontal_;
};

}  // namespace client
