// People in the water, in boats and on mounts. Who swims, rides or sits in a boat carries no weapon.
#include "client/actor/model/Actor.h"
#include "client/actor/model/ModelPoseManager.h"
#include "client/effects/sound/SoundManager.h"
#include "client/entity/kinds/Avatar.h"
#include "client/entity/looks/LoadModule.h"
#include "client/entity/settings/EntityCommonConfig.h"
#include "client/entity/world/EntityDefines.h"

namespace client {

// ---- in the water

void Avatar::ShowSwimState(int newActorState) {
    const std::optional<SwinConfig>& swimming = EntityDefines::entityCommonConfig().swinConfig;
    if (!swimming) return;
    const bool wasInScene = std::exchange(m_IsSwimScene, isSwinScene());
    if (wasInScene && !m_IsSwimScene && hasActor())
        actor()->PushAnimatorPose(0, swimming->swinPosePriority, actor()->standPoseConfig().poseHeightOffset, true);
    if (GetActorStateValue(eActorState::esSwim))
        PushSwimPose(*swimming, uint32_t(newActorState));
    else
        PopSwimPose(*swimming);
}

void Avatar::PushSwimPose(const SwinConfig& swimming, uint32_t boats) {
    ChangeWeapon(0);
    m_IsSwimState = true;
    const BoatConfig* boat = nullptr;
    if (!swimming.GetBoatConfig(int(boats), boat) || boat->boatID == 0)
        return PushAnimatorPose(swimming.swinPoseID, swimming.swinPosePriority, swimming.poseHeightOffsetName, true);
    if (SoundManager* sounds = SoundManager::Instance()) sounds->PlayEffect(boat->soundID, false, 0, 0);
    PushAnimatorPose(boat->poseID, swimming.boatPosePriority, boat->poseHeightOffsetname, true);
    MountBoat(boat->boatID);
    m_IsBoat = true;
}

void Avatar::PopSwimPose(const SwinConfig& swimming) {
    if (std::exchange(m_IsSwimState, false)) {
        PopAnimatorPose(swimming.swinPosePriority);
        PopAnimatorPose(swimming.boatPosePriority);
        SetAnimatorHighestPriorityPose(true);
    }
    if (std::exchange(m_IsBoat, false)) UnMount(true);
}

// ---- in a boat

int Avatar::GetBoatId() const {
    const std::optional<SwinConfig>& swimming = EntityDefines::entityCommonConfig().swinConfig;
    const BoatConfig* boat = nullptr;
    const bool hasBoat =
        swimming && GetActorStateValue(eActorState::esSwim) && swimming->GetBoatConfig(int(actorState()), boat);
    return hasBoat ? boat->boatID : 0;
}
int Avatar::MountBoat() {
    const int id = GetBoatId();
    if (id != 0) MountBoat(id);
    return id;
}
void Avatar::MountBoat(int id) {
    loadModule()->AddLoadRequest(LoadModuleFunctionType::loadMount, 0, id);
}

// ---- on a mount. A boat goes before.

void Avatar::MountByAttribute(int oldValue) {
    if (MountBoat() == 0) LivingCreature::MountByAttribute(oldValue);
}
void Avatar::MountInternal(int id) {
    HideWeapon(true);
    LivingCreature::MountInternal(id);
}
void Avatar::UnMountInternal(bool isRestoreWeanpon) {
    LivingCreature::UnMountInternal(isRestoreWeanpon);
    if (!isRestoreWeanpon || isAwakeState() || isSwinScene()) return;
    for (eBodyParts hand : {eBodyParts::HP_LH, eBodyParts::HP_RH})
        HideBodyPart(!IsBodyPartVisible_Internal(hand), hand);
}
void Avatar::CheckMountHpCtrRotation(bool isSet) {
    if (hasActor()) actor()->isCtrModelRootRotation = isSet;
}

}  // namespace client
