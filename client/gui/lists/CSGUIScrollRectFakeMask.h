// Shades at the edges of a scroll view that show that there is more: each fades away at its end.
#pragma once

#include "client/Common.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/controls/ScrollRect.h"

namespace client {

class CSGUIScrollRectFakeMask : public Component {
public:
    float m_Top = 0.9f, m_Bottom = 0.1f, m_Left = 0.9f, m_Right = 0.1f;  // beyond these the end is reached
    Ref<ScrollRect> m_ScrollRect;                                        // the nearest above, if none is set
    Ref<Graphic> m_TopImage, m_BottomImage, m_LeftImage, m_RightImage;   // both of a direction, or it has none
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
        Ref<Graphic> high, low;  // at 1 and at 0 of the normalised position
        Tween highFade, lowFade;
        bool isSupported() const { return high && low; }
    };
    void OnScroll(Vec2 position);
    void Show(Pair& pair, bool high, bool low);
    Pair vertical_, horizontal_;
};

}  // namespace client
