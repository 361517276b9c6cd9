/*
 * Moves a grid between its expanded and its collapsed state. Awake records the expanded cell size
 * or position, so the grid must be expanded at that time. ExpandAnimation and CollaspeAnimation
 * choose a target, Run resets the clock and starts the fade, and Update then steps the value until
 * Approach ends the run.
 */
#include "client/gui/layout/CSGUIGridLayoutAnimation.h"

#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/ui/InterfaceTweens.h"

namespace client {

void CSGUIGridLayoutAnimation::Awake() {
    m_CanvasGroup = GetComponent<CanvasGroup>();
    m_GridLayoutGroup = GetComponent<GridLayoutGroup>();
    if (m_AnimationMode >= AnchorPositionX)
        m_DefaultValue = RectTransform::Of(sceneObject()).anchoredPosition();
    else if (m_GridLayoutGroup)
        m_DefaultValue = m_GridLayoutGroup->cellSize;
}

void CSGUIGridLayoutAnimation::ExpandAnimation() {
    if (!m_IsExpand) Run(true, m_DefaultValue);
}
void CSGUIGridLayoutAnimation::CollaspeAnimation() {
    const bool isUpright = m_AnimationMode == CellHeight || m_AnimationMode == AnchorPositionY;
    // Only the animated axis takes the collapsed value; the other keeps its recorded one.
    if (m_IsExpand)
        Run(false, isUpright ? Vec2{m_DefaultValue.x, m_AnimationTargetValue.y}
                             : Vec2{m_AnimationTargetValue.x, m_DefaultValue.y});
}

void CSGUIGridLayoutAnimation::Run(bool expand, const Vec2& target) {
    m_IsExpand = expand;
    m_RuntimeAnimationTargetValue = target;
    m_AnimationTimePassed = 0;
    m_AnimationRunning = true;
    fade_.Kill();
    if (!m_CanvasGroup) return;
    // Input is switched at once and doesn't wait for the fade to end.
    m_CanvasGroup->SetInteractable(expand);
    m_CanvasGroup->blocksRaycasts = expand;
    fade_ = InterfaceTweens::Fade(*m_CanvasGroup, expand ? 1 : 0, m_FadeDuration);
}

void CSGUIGridLayoutAnimation::Update() {
    if (!m_AnimationRunning) return;
    m_AnimationTimePassed += Time::delta();
    // A duration of 0 yields 2, which counts as finished, so the target is reached in a single
    // step.
    const float t = m_AnimationDuration > 0 ? m_AnimationTimePassed / m_AnimationDuration : 2;
    m_AnimationMode >= AnchorPositionX ? AnimatePosition(t) : AnimateCellSize(t);
}

// Returns the next value on the way to the target. Each frame starts from the present value, which slows the movement
// down towards its end.
Vec2 CSGUIGridLayoutAnimation::Approach(const Vec2& from, float t) {
    if (t > 1) m_AnimationRunning = false;
    // From 100 towards 0, a frame with t = 0.1 gives 90, and the next with t = 0.2 gives 72, not
    // 80.
    return t > 1 ? m_RuntimeAnimationTargetValue : from + (m_RuntimeAnimationTargetValue - from) * std::max(t, 0.0f);
}
void CSGUIGridLayoutAnimation::AnimateCellSize(float t) {
    if (!m_GridLayoutGroup) return;
    m_GridLayoutGroup->cellSize = Approach(m_GridLayoutGroup->cellSize, t);
    m_GridLayoutGroup->Changed();
}
void CSGUIGridLayoutAnimation::AnimatePosition(float t) {
    RectTransform& own = RectTransform::Of(sceneObject());
    own.SetAnchoredPosition(Approach(own.anchoredPosition(), t));
}

}  // namespace client
