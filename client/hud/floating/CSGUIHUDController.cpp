#include "client/hud/floating/CSGUIHUDController.h"

#include "client/frame/GameFrame.h"
#include "engine/core/Time.h"
#include "engine/math/Random.h"
#include "engine/text/Unicode.h"

namespace client {

// ---- lifetime and pooling

void CSGUIHUDController::Awake() {
    if (!m_TweenTransform) m_TweenTransform = &RectTransform::Of(sceneObject());
    m_CanvasGroup = &sceneObject().GetOrAddComponent<CanvasGroup>();
    m_CanvasGroup->blocksRaycasts = false;
    if (HUDText) m_TemplateText = HUDText->text();
}

// Restores the template's text and clears the direction.
void CSGUIHUDController::OnRespawnFromSpawnPool() {
    if (HUDText) HUDText->SetText(m_TemplateText);
    m_GUIDir = {};
    HUDPooledAsset::OnRespawnFromSpawnPool();
}

void CSGUIHUDController::OnDespawnToSpawnPool() {
    if (HUDText) HUDText->SetText("");
    if (m_TweenTransform) Tweens::KillAll({.target = m_TweenTransform.get()});
    SetEnabled(false);
    HUDPooledAsset::OnDespawnToSpawnPool();
}

// ---- start position

void CSGUIHUDController::SetBornPosition(const Vec3& pos, float canvasPostionZ) {
    WorldPosition = pos;
    m_GUIPosition = hudTextManager->GetGUIPosition(pos);
    m_GUIPosition.z = canvasPostionZ;
}

static Vec3 UnitOrZero(const Vec3& vector) {
    const float length = vector.length();
    return length > 0.00001f ? vector / length : Vec3::zero;
}

void CSGUIHUDController::SetDirection(const Vec3& dir) {
    if (!GameFrame::hasMapCamera()) return;
    const Vec3 way = hudTextManager->GetGUIPosition(WorldPosition + dir) - m_GUIPosition;
    m_GUIDir = UnitOrZero({way.x, way.y * m_DirYWeight, 0});
    Random& chance = Random::Shared();
    if (SupportPunchMinPower()) m_GUIPosition += m_GUIDir * chance.Range(PunchMinPower, PunchMaxPower);
    if (!SupportRandomMinRange()) return;
    // Successive texts are moved in directions 137 degrees apart, so that texts that appear together stay readable.
    static int anywhere = chance.Range(0, 360);
    anywhere = (anywhere + 137) % 360;
    m_GUIPosition += Quat::Euler({0, 0, float(anywhere)}) * Vec3::up * chance.Range(RandomMinRange, RandomMaxRange);
}

void CSGUIHUDController::SetText(const std::string& text) {
    if (!HUDText) return;
    HUDText->SetColor(BaseColor);
    if (!CharRemapping) return HUDText->SetText(text);
    stringBuilder.clear();
    for (size_t at = 0; at < text.size();) {
        auto shown = CharRemapping->find(NextCodePoint(text, at));
        if (shown != CharRemapping->end()) AppendUtf8(stringBuilder, shown->second);
    }
    HUDText->SetText(stringBuilder);
}

// ---- movement, scaling and fading

void CSGUIHUDController::StartTween() {
    SetEnabled(true);
    if (HUDImage) HUDImage->SetColor(BaseColor);
    m_FadeoutTimePass = m_ScaleCurveTimePassed = 0;
    m_FadeoutDelayValue = m_FadeoutDelay;
    RectTransform& moving = *m_TweenTransform;
    if (SupportPunchScale()) {
        moving.SetLocalScale(Vec3::one);
        Tweens::Punch(moving, Tweens::Channel::LocalScale, PunchScaleValue, PunchScaleDuration, PunchVibrato,
                      PunchElasticity);
    }
    if (SupportScaleCurve()) moving.SetLocalScale(Vec3::zero);
    moving.SetPosition(m_GUIPosition);
    StartMoves(moving);
    m_CanvasGroup->SetAlpha(1);
}

void CSGUIHUDController::StartMoves(RectTransform& moving) {
    if (SupportDirBaseMove())
        Tweens::BlendMove(moving, m_GUIDir * m_DirBaseMoveDistance, m_DirBaseMoveDuration, false)
            .SetDelay(m_DirBaseMoveDelay)
            .SetEase(m_DirBaseMoveEase);
    else if (SupportJump())
        Tweens::Jump(moving, m_GUIPosition + m_GUIDir * m_JumpDistance, m_JumpPower, m_JumpTimes, m_JumpDuration)
            .SetDelay(m_JumpDelay)
            .SetEase(m_JumpEase);
    if (SupportMove()) Tweens::BlendMove(moving, m_MoveVector3, m_MoveDuration, false).SetDelay(m_MoveDelay);
}

bool CSGUIHUDController::OnUpdate() {
    const float step = Time::delta();
    if (SupportScaleCurve()) {
        m_ScaleCurveTimePassed += step;
        m_TweenTransform->SetLocalScale(Vec3::one *
                                        m_ScaleCurve.Evaluate(m_ScaleCurveTimePassed / m_ScaleCurveDuration));
    }
    m_FadeoutDelayValue -= step;
    if (m_FadeoutDelayValue >= 0) return false;
    m_FadeoutTimePass += step;
    const float left = m_FadeoutDuration > 0 ? 1 - m_FadeoutTimePass / m_FadeoutDuration : -1;
    m_CanvasGroup->SetAlpha(std::max(left, 0.0f));
    if (left >= 0 || !isSpawned()) return false;
    Despawn();
    return true;
}

void CSGUIHUDController::TestTween() {
    Random& chance = Random::Shared();
    SetDirection(UnitOrZero({chance.Range(-1.0f, 1.0f), chance.Range(-1.0f, 1.0f), chance.Range(-1.0f, 1.0f)}));
    StartTween();
}

// ---- the auditing mode

void CSGUIHUDController::HideOwnLook() {
    if (auditingNode) auditingNode->SetActive(false);
    for (Graphic* each : sceneObject().GetComponentsInChildren<Graphic>(true)) {
        if (!each->enabled() || (auditingNode && each->transform().IsChildOf(auditingNode->transform()))) continue;
        each->SetEnabled(false);
        m_Hidden.push_back(each);
    }
}

void CSGUIHUDController::ShowOwnLook() {
    if (auditingNode) auditingNode->SetActive(false);
    for (const Ref<Graphic>& each : std::exchange(m_Hidden, {}))
        if (each) each->SetEnabled(true);
}

}  // namespace client
