// Collapses and expands a grid: its cells shrink or the grid slides, while it fades.
#pragma once

#include "client/Common.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/layout/LayoutGroup.h"

namespace client {

class CSGUIGridLayoutAnimation : public Component {
public:
    enum Mode { CellWidth = 0, CellHeight = 1, AnchorPositionX = 2, AnchorPositionY = 3 };
    BOOST_DESCRIBE_NESTED_ENUM(Mode, CellWidth, CellHeight, AnchorPositionX, AnchorPositionY)

    float m_FadeDuration = 1, m_AnimationDuration = 1;
    Mode m_AnimationMode = CellWidth;
    // cell size or anchored position while collapsed; only the axis of m_AnimationMode counts
    Vec2 m_AnimationTargetValue = {};
    bool m_IsExpand = true;

    void ExpandAnimation();
    void CollaspeAnimation();
    void AnimateCellSize(float t);
    void AnimatePosition(float t);

    void Awake() override;
    void Update() override;
    void OnDisable() override { fade_.Kill(true); }

    BOOST_DESCRIBE_CLASS(CSGUIGridLayoutAnimation, (Component),
                         (m_FadeDuration, m_AnimationDuration, m_AnimationMode, m_AnimationTargetValue, m_IsExpand,
                          ExpandAnimation, CollaspeAnimation),
                         (), ())

private:
    void Run(bool expand, const Vec2& target);
    Vec2 Approach(const Vec2& from, float t);

    Ref<CanvasGroup> m_CanvasGroup;
    Ref<GridLayoutGroup> m_GridLayoutGroup;
    Vec2 m_DefaultValue = {}, m_RuntimeAnimationTargetValue = {};
    float m_AnimationTimePassed = 0;
    bool m_AnimationRunning = false;
    Tween fade_;
};

}  // namespace client
