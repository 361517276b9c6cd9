#include "client/entity/groundevents/SoundPlayer.h"

#include "client/effects/sound/SoundManager.h"
#include "client/entity/creature/ICreature.h"
#include "engine/core/Lists.h"

namespace client {

bool SoundPlayer::IsSupport() {
    if (!m_EntityType) {
        const auto* creature = sceneObject().GetComponentInParent<ICreature>(true);
        if (!creature) return false;
        m_EntityType = creature->entityType();
    }
    return Contains(supportEntityTypes, eEntityType(*m_EntityType));
}

bool SoundPlayer::ShouldSkip(int soundID) const {
    const bool isPlaying = m_SoundHandle > 0 && SoundManager::Instance()->IsEffectPlaying(m_SoundHandle);
    if (playMode == ePlayMode::SkipIfSameSoundIsPlaying) return isPlaying && soundID == m_SoundID;
    return playMode == ePlayMode::SkipIfAnySoundIsPlaying && isPlaying;
}

void SoundPlayer::Play(int soundID) {
    if (soundID <= 0 || !enabled() || !IsSupport() || !SoundManager::Instance() || ShouldSkip(soundID)) return;
    if (playMode == ePlayMode::PlayAndStopLastSound) Stop();
    m_SoundID = soundID;
    m_SoundHandle = SoundManager::Instance()->PlayEffect(soundID, false, 0, priority);
}

void SoundPlayer::Stop() {
    if (m_SoundHandle > 0 && SoundManager::Instance()) SoundManager::Instance()->StopEffect(m_SoundHandle);
    m_SoundHandle = m_SoundID = 0;
}

}  // namespace client
