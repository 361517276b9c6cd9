#include "client/hud/floating/CSGUIHUDController.h"

#include "engine/text/Unicode.h"

namespace client {

// ---- its lives

void CSGUIHUDController::Awake() {
    if (!m_TweenTransform) m_TweenTransform = &RectTransform::Of(sceneObject());
    m_CanvasGroup = &sceneObject().GetOrAddComponent<CanvasGroup>();
    m_CanvasGroup->blocksRaycasts = false;
    if (HUDText) m_TemplateText = HUDText->text();
}

// Like a new one: with the words and without the direction of its template.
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

// ---- birth

void CSGUIHUDController::SetBornPosition(const Vec3& pos, float canvasPostionZ) {
    WorldPosition = pos;
    m_GUIPosition = hudTextManager->GetGUIPosition(pos);
    m_GUIPosition.z = canvasPostionZ;
}

// ---- life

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
