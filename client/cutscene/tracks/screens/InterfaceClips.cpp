/*
 * Plays sounds, switches touch input and masks windows during a cut-scene. The behaviours keep
 * what they need to undo their effect later: a sound handle, a claim or a mask id. Each looks up
 * its manager when it acts and does nothing if there is none. Sound clips can also share one
 * static handle, through which a clip stops the sound of another.
 */
#include "client/cutscene/tracks/screens/InterfaceClips.h"

#include "client/cutscene/tracks/ClaimAnew.h"
#include "client/effects/sound/SoundManager.h"
#include "client/frame/log/WarnOnce.h"
#include "client/gui/kit/CSGUIManager.h"

namespace client {

// ---- sound

void SoundBehaviour::OnEnter(ClipNode&, const CutSceneFrame&, Object*) {
    SoundManager* sounds = SoundManager::Instance();
    if (soundID < 1 || !sounds) return;
    StopOwn();  // the sound may still be playing if the cut-scene's time was set back
    // This is a reference, so the assignment at the end changes the handle that the next sharing
    // clip will stop.
    int& shared = SoundManager::sGameSharedHandleId;
    if (useGameSharedSound && shared > 0) sounds->StopEffect(shared);
    m_HandleID = sounds->PlayEffect(soundID, loop, 0, priority);
    if (m_HandleID < 0)
        WarnOnce(
            "a cut-scene can't play sound {}: it isn't in the table, isn't downloaded yet, or too many sounds play",
            soundID);
    if (useGameSharedSound) shared = m_HandleID;
}
void SoundBehaviour::StopOwn() {
    SoundManager* sounds = SoundManager::Instance();
    if (removeWhenComplete && m_HandleID > 0 && sounds) sounds->StopEffect(m_HandleID);
}

// ---- touch

void TouchActiveBehaviour::EachFrame(ClipNode&, const CutSceneFrame& frame, Object*) {
    CSGUIManager* interface = CSGUIManager::Instance();
    // The clip acts once per entry, in the first frame in which it has any weight.
    if (m_HasActed || frame.weight <= 0 || !interface) return;
    m_HasActed = true;
    ClaimAnew(claim_, [&](auto& claim) { interface->SetTouchActive(active, claim); });
    // Setting the value without the claim as well lets it outlast the claim.
    if (!isRevertOnEnd) interface->SetTouchActive(active);
}

// ---- windows

void UIWindowVisibleBehaviour::OnEnter(ClipNode&, const CutSceneFrame&, Object*) {
    CSGUIMaskManager* masks = CSGUIMaskManager::Instance();
    if (!masks) return;
    // The id is kept when the clip is entered again, so OnDestroy has just one mask to remove.
    if (hashCode < 0) hashCode = CSGUIMaskManager::NextId();
    const int layers = CSGUIMaskManager::GetMaskValue(windowTypes, excludeWindowTypes);
    if (isVisible)
        masks->UncoverWithId(hashCode, layers);
    else
        masks->MaskWindowWithId(hashCode, layers);
}
void UIWindowVisibleBehaviour::OnDestroy(ClipNode&, const CutSceneFrame&, Object*) {
    CSGUIMaskManager* masks = CSGUIMaskManager::Instance();
    // Resetting the id makes a second call harmless and lets a later entry take a new id.
    if (masks && isRevertOnEnd && hashCode >= 0) masks->UnMaskWindowWithId(std::exchange(hashCode, -1));
}

}  // namespace client
