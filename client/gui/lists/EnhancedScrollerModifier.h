// Turns a list into a carousel: the farther a cell is from the anchor, the more it fades, recedes and shifts. The
// nearest cell has the focus; the list's script is notified when that changes.
#pragma once

#include "client/gui/lists/IEnhancedScrollerModifierDelegate.h"
#include "engine/core/Component.h"
#include "engine/math/Curve.h"
#include "engine/math/Vec.h"
#include "engine/ui/RectTransform.h"

namespace client {

class EnhancedScrollerModifier : public Component {
public:
    enum class PosOffsetMode { None = 0, Vertical = 1, Horizontal = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(PosOffsetMode, None, Vertical, Horizontal)

    // over the cell's distance from the anchor; 1 is half the length of the view
    AnimationCurve m_DepthCurve, m_PosOffsetCurve, m_AlphaCurve;
    Ref<RectTransform> m_Anchor, m_SizeRect;
    float m_DepthScale = 100;
    // The list's source. If null, it is searched on this object and below it.
    Ref<Component> m_EnhancedScrollerModifierDelegateBehaviour;
    Ref<RecyclingList> m_EnhancedScroller;
    bool m_SupportDepthMode = true;
    PosOffsetMode m_SupportPosOffsetMode = PosOffsetMode::None;
    bool m_UseScreenPos = false;
    // Makes the first and the last entry either opaque or invisible, instead of fading them by m_AlphaCurve.
    bool m_NeedSetAlpha = false;
    int designWidth = 1280, designHeight = 720;

    int GetCurrentFocusDataIndex() const { return m_CurrentFocusDataIndex; }
    // Returns the factors that adapt distances of a design to a display with another aspect ratio.
    static Vec2 ScaleFor(const Vec2& design, const Vec2& display);
    void Refresh();

    void Awake() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(EnhancedScrollerModifier, (Component),
                         (m_DepthCurve, m_PosOffsetCurve, m_AlphaCurve, m_Anchor, m_SizeRect, m_DepthScale,
                          m_EnhancedScrollerModifierDelegateBehaviour, m_EnhancedScroller, m_SupportDepthMode,
                          m_SupportPosOffsetMode, m_UseScreenPos, m_NeedSetAlpha, designWidth, designHeight,
                          GetCurrentFocusDataIndex),
                         (), ())

private:
    IEnhancedScrollerModifierDelegate* Source() const;
    Vec3 Place(const Transform& of) const;
    float DistanceOf(const Transform& cell, float halfView) const;
    float AlphaOf(int dataIndex, float distance) const;
    void Bend(ListCell& cell, float distance) const;

    Vec2 m_Scale = Vec2::one;
    int m_CurrentFocusDataIndex = -1;
};

}  // namespace client
