/*
 * Aligns objects with each other across cameras, once per frame. The follower and the snapper
 * carry a point from world space to the screen and back to world space, so that two things line up
 * in the picture although they stand at different places in the world. The fader instead compares
 * the map camera's distance with a limit and starts a tween only when the outcome changes.
 * References that templates leave empty are filled in Awake where possible, and the per-frame code
 * does nothing while a required one is missing.
 */
#include "client/gui/layout/CSGUIFollowTarget.h"

#include "client/frame/GameFrame.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/InterfaceTweens.h"

namespace client {

// ---- CSGUIFollowTarget

void CSGUIFollowTarget::SetData(Transform* targetPos, Transform* targetScale) {
    m_targetPos = targetPos;
    m_targetScale = targetScale;
    m_initPosY = targetPos ? targetPos->position().y + m_offsetPos.y : 0;
}

void CSGUIFollowTarget::LateUpdate() {
    if (!m_targetPos) return;
    const Vec3 target = m_targetPos->position();
    // The vertical offset is added twice, here and in SetData: existing templates rely on that.
    Vec3 at{target.x + m_offsetPos.x, m_initPosY + m_offsetPos.y, target.z + m_offsetPos.z};
    const auto camera = [](bool isMap, int index) {
        return isMap ? GameFrame::mainMapCamera() : GameFrame::UICamera.GetCamera(index);
    };
    // The first camera's screen position is turned back into a world position by the second. If
    // either camera is missing, the world position is used unconverted.
    const Camera *from = camera(m_isTaget3dCamera, m_targetCameraIdx), *to = camera(m_isSelf3dCamera, m_selfCameraIdx);
    if (from && to) at = to->ScreenToWorld(from->WorldToScreen(at));
    transform().SetPosition(at);
    if (m_targetScale) transform().SetLocalScale(m_targetScale->localScale());
}

// ---- CSGUIRectTransformWorldPosSnap

void CSGUIRectTransformWorldPosSnap::Awake() {
    if (!m_TargetUICamera)
        if (const Canvas* canvas = Canvas::Above(transform())) m_TargetUICamera = canvas->camera();
    // Without an anchor the measured height is 0, which makes Snap return before it divides by it.
    if (defaultRectHeight < 0) defaultRectHeight = GetRectTransformWorldHeight();
}

float CSGUIRectTransformWorldPosSnap::GetRectTransformWorldHeight() const {
    if (!m_AnchorRectTransform) return 0;
    const std::array<Vec3, 4> corners = m_AnchorRectTransform->worldCorners();
    return std::abs(corners[2].y - corners[0].y);
}

void CSGUIRectTransformWorldPosSnap::Snap() {
    if (!m_TargetUICamera || !m_AnchorRectTransform || !m_Node || defaultRectHeight == 0) return;
    const float share = GetRectTransformWorldHeight() / defaultRectHeight;
    const float nearness = share * m_WorldDistanceCurve.Evaluate(share);
    if (!(nearness > 0)) return;  // the object would be infinitely far away
    const Vec3 screen = m_TargetUICamera->WorldToScreen(m_AnchorRectTransform->position());
    // With a curve value of 1, half the default height gives a nearness of 0.5, so a
    // worldDistanceZ of 10 becomes a distance of 20.
    m_Node->SetPosition(m_TargetUICamera->ScreenRay(screen.xy()).At(worldDistanceZ / nearness));
}

// Picks the distance of the smallest box that is strictly larger than boundSize: with boxes of 1,
// 2 and 4, a size of 2 selects the box of 4. Sizes beyond the largest box use that box's distance.
// Sorting reorders m_ModelBox itself.
float CSGUIRectTransformWorldPosSnap::CalculateDistance(float boundSize) {
    if (m_ModelBox.empty()) return 10;
    std::stable_sort(m_ModelBox.begin(), m_ModelBox.end(),
                     [](const ModelBox& a, const ModelBox& b) { return a.boundSize < b.boundSize; });
    for (const ModelBox& box : m_ModelBox)
        if (box.boundSize > boundSize) return box.distance;
    return m_ModelBox.back().distance;
}

// ---- CSGUIFadeCanvasGroupCameraDistance

void CSGUIFadeCanvasGroupCameraDistance::Awake() {
    if (!m_CanvasGroup) m_CanvasGroup = GetComponent<CanvasGroup>();
}

void CSGUIFadeCanvasGroupCameraDistance::LateUpdate() {
    const IMainCameraController* map = GameFrame::mainMapCameraRoot();
    if (map && m_CanvasGroup)
        Fade(map->cameraDistance() > m_FadeCameraDistance ? TweenMode::FadeIn : TweenMode::FadeOut);
}

void CSGUIFadeCanvasGroupCameraDistance::Fade(TweenMode mode) {
    // LateUpdate calls this every frame, so an unchanged mode must not restart the tween. The
    // initial None differs from both modes, so the first call gets through.
    if (std::exchange(m_FadeTweenMode, mode) == mode) return;
    if (mode == TweenMode::FadeIn) StartFadeIn();
    fade_.Kill();
    fade_ = InterfaceTweens::Fade(*m_CanvasGroup, mode == TweenMode::FadeIn ? 1 : 0, m_FadeDuration);
    if (mode == TweenMode::FadeOut)
        fade_.OnComplete([self = Ref<CSGUIFadeCanvasGroupCameraDistance>(this)] {
            if (self) self->CompleteFadeOut();
        });
}

void CSGUIFadeCanvasGroupCameraDistance::StartFadeIn() {
    RectTransform& own = RectTransform::Of(sceneObject());
    // Cached only once, because after a fade-out the present size is m_SizeDelta and no longer the
    // original.
    if (!m_CacheSizeDelta) m_CacheSizeDelta = own.sizeDelta();
    own.SetSizeDelta(*m_CacheSizeDelta);
}
void CSGUIFadeCanvasGroupCameraDistance::CompleteFadeOut() {
    RectTransform& own = RectTransform::Of(sceneObject());
    if (!m_CacheSizeDelta) m_CacheSizeDelta = own.sizeDelta();  // the element may fade out before it has ever faded in
    own.SetSizeDelta(m_SizeDelta);
}

}  // namespace client
