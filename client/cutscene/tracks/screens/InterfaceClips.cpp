#include "client/cutscene/tracks/screens/InterfaceClips.h"

#include "client/cutscene/tracks/ClaimAnew.h"
#include "client/effects/sound/SoundManager.h"
#include "client/gui/kit/CSGUIManager.h"

namespace client {

// ---- sound

void SoundBehaviour::OnEnter(ClipNode&, const CutSceneFrame&, Object*) {
    SoundManager* sounds = SoundManager::Instance();
    if (soundID < 1 || !sounds) return;
    StopOwn();  // the time was set back into it
    int& shared = SoundManager::sGameSharedHandleId;
    if (useGameSharedSound && shared > 0) sounds->StopEffect(shared);
    m_HandleID = sounds->PlayEffect(soundID, loop, 0, priority);
    if (useGameSharedSound) shared = m_HandleID;
}
void SoundBehaviour::StopOwn() {
    SoundManager* sounds = SoundManager::Instance();
    if (removeWhenComplete && m_HandleID > 0 && sounds) sounds->StopEffect(m_HandleID);
}

// ---- touch

void TouchActiveBehaviour::EachFrame(ClipNode&, const CutSceneFrame& frame, Object*) {
    CSGUIManager* interface = CSGUIManager::Instance();
    if (m_HasActed || frame.weight <= 0 || !interface) return;
    m_HasActed = true;
    ClaimAnew(claim_, [&](auto& claim) { interface->SetTouchActive(active, claim); });
    if (!isRevertOnEnd) interface->SetTouchActive(active);
}

// ---- windows

void UIWindowVisibleBehaviour::Show(bool visible) {
    CSGUIMaskManager* masks = CSGUIMaskManager::Instance();
    if (!masks) return;
    if (visible && hashCode >= 0) return masks->UnMaskWindowWithId(std::exchange(hashCode, -1));
    if (visible) return masks->UnMaskWindow(windowTypes, excludeWindowTypes);
    if (hashCode < 0) hashCode = CSGUIMaskManager::NextId();
    masks->MaskWindowWithId(hashCode, windowTypes, excludeWindowTypes);
}
void UIWindowVisibleBehaviour::OnEnter(ClipNode&, const CutSceneFrame&, Object*) {
    m_IsExecude = true;
    Show(isVisible);
}
void UIWindowVisibleBehaviour::OnDestroy(ClipNode&, const CutSceneFrame&, Object*) {
    if (m_IsExecude && isRevertOnEnd) Show(!isVisible);
}

}  // namespace client
