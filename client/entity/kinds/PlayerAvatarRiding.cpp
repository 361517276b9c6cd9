// The local player on foot and mounted: automatic mounting and dismounting, the camera's distance and the sounds.
#include "client/actor/model/PoseHeightOffset.h"
#include "client/effects/sound/SoundManager.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/looks/MountModule.h"
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/frame/config/OptionInterface.h"
#include "client/net/Protocols.h"
#include "engine/core/Time.h"

namespace client {

// ---- automatic mounting and dismounting

// Mounts after a long enough walk, if the script agrees.
void PlayerAvatar::CheckUpMount() {
    const float enough = OptionInterface::playerUpMountDistance;
    const bool counts = enough > 0 && IsMoving() && !isInAttackingAIState && !IsMounting();
    walkDistanceWithoutBattleState = counts ? walkDistanceWithoutBattleState + MoveSpeed() * Time::delta() : 0;
    if (counts && walkDistanceWithoutBattleState >= enough && OnReachUpMountDistance())
        walkDistanceWithoutBattleState = 0;
}

void PlayerAvatar::GetOffToCast(Creature& caster) {
    if (!caster.IsEntityOf(TYPE_MAIN_PLAYER) || caster.GetAttrInt(actor_def::P_MOUNT) == 0) return;
    caster.mount().UnMountInternal(false);
    Protocols::Protocol_19::Protocol_11_send(0);
}

// ---- the camera

void PlayerAvatar::SetPosHeightOffset(const PoseHeightOffset& heightOffset) {
    PlayerAvatarBase::SetPosHeightOffset(heightOffset);
    if (!heightOffset) return;
    PlayerAvatarControl::SetMapCameraDistanceOffset(heightOffset->cameraDistanceOffset);
    PlayerAvatarControl::SetMapCameraDampingThenRestore(heightOffset.get());
}

// ---- looping sound of running feet or of the mount

void PlayerAvatar::PlayRunAudio() {
    constexpr int riding = 28, onFoot = 39;  // A game may have none of these sounds.
    SoundManager* sounds = SoundManager::Instance();
    if (!sounds) return;
    const bool runs = CurrentAnimationID() == ActorAnimationID::walk, rides = IsRiding();
    if (footStepAudio > 0 && runs && rides == isMountBef) return;
    if (footStepAudio > 0) sounds->StopEffect(std::exchange(footStepAudio, 0));
    const int id = rides ? riding : onFoot;
    if (!runs || !sounds->Has(id)) return;
    footStepAudio = sounds->PlayEffect(id, true, 0, 0);
    isMountBef = rides;
}

void PlayerAvatar::StopRunAudio() {
    if (SoundManager* sounds = SoundManager::Instance(); sounds && footStepAudio > 0) sounds->StopEffect(footStepAudio);
    footStepAudio = 0;
}

void PlayerAvatar::OnAreaRegionChanged() {
    if (IEntityModule* steps = GetEntityModule(EntityModuleType::FootStepModule)) steps->OnReset();
}

}  // namespace client
