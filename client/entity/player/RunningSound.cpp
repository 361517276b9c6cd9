// What is heard all the while that the local player runs: his feet, or his mount.
#include "client/effects/sound/SoundManager.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/settings/CommandDefaults.h"

namespace client {

void PlayerAvatar::PlayRunAudio() {
    constexpr int riding = 28, onFoot = 39;
    SoundManager* sounds = SoundManager::Instance();
    if (!sounds) return;
    const bool runs = CurrentAnimationID() == ActorAnimationID::walk, rides = IsRiding();
    if (footStepAudio > 0 && runs && rides == isMountBef) return;
    if (footStepAudio > 0) sounds->StopEffect(std::exchange(footStepAudio, 0));
    if (!runs) return;
    footStepAudio = sounds->PlayEffect(rides ? riding : onFoot, true, 0, 0);
    isMountBef = rides;
}

void PlayerAvatar::StopRunAudio() {
    if (SoundManager* sounds = SoundManager::Instance(); sounds && footStepAudio > 0) sounds->StopEffect(footStepAudio);
    footStepAudio = 0;
}

}  // namespace client
