// People who swim, sit in boats or ride mounts. Their weapons are hidden meanwhile.
#include "client/effects/sound/SoundManager.h"
#include "client/entity/creature/BodyPartClaims.h"
#include "client/entity/kinds/Avatar.h"
#include "client/entity/looks/MountModule.h"
#include "client/entity/settings/EntityCommonConfig.h"
#include "client/entity/world/EntityDefines.h"

namespace client {

// ---- swimming

void Avatar::ShowSwimState(int newActorState) {
    const std::optional<SwinConfig>& swimming = EntityDefines::entityCommonConfig().swinConfig;
    if (!swimming) return;
    const bool wasInScene = std::exchange(m_IsSwimScene, isSwinScene());
    if (wasInScene && !m_IsSwimScene)
        m_IsSwimState = true;                              // lets PopSwimPose end the pose that a script has set there
    if (wasInScene && !IsRiding()) mount().UnMount(true);  // restores the weapon
    if (GetActorStateValue(eActorState::esSwim))
        PushSwimPose(*swimming, uint32_t(newActorState));
    else
        PopSwimPose(*swimming);
}

void Avatar::PushSwimPose(const SwinConfig& swimming, uint32_t boats) {
    ChangeWeapon(0);
    const BoatConfig* boat = nullptr;
    const bool hasBoat = swimming.GetBoatConfig(int(boats), boat) && boat->boatID != 0;
    if (m_IsBoat && !hasBoat) PopSwimPose(swimming);  // leaves the boat
    m_IsSwimState = true;
    if (!hasBoat)
        return PushAnimatorPose(swimming.swinPoseID, swimming.swinPosePriority, swimming.poseHeightOffsetName, true);
    if (SoundManager* sounds = SoundManager::Instance()) sounds->PlayEffect(boat->soundID, false, 0, 0);
    PushAnimatorPose(boat->poseID, swimming.boatPosePriority, boat->poseHeightOffsetname, true);
    MountBoat(boat->boatID);
}

void Avatar::PopSwimPose(const SwinConfig& swimming) {
    if (std::exchange(m_IsSwimState, false)) {
        PopAnimatorPose(swimming.swinPosePriority);
        PopAnimatorPose(swimming.boatPosePriority);
        SetAnimatorHighestPriorityPose(true);
    }
    if (std::exchange(m_IsBoat, false)) mount().UnMount(true);
}

// ---- boats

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
    m_IsBoat = true;
    mount().MountWhenSeen(id);
}

// ---- mounts

namespace {

class AvatarMount : public MountModule {
public:
    explicit AvatarMount(Avatar& owner) : MountModule(owner), m_Avatar(owner) {}
    void BeginLife() override { FreeHands(); }

    // A boat takes precedence over a mount.
    void MountByAttribute(int oldValue) override {
        if (m_Avatar.MountBoat() == 0) MountModule::MountByAttribute(oldValue);
    }
    void MountInternal(int id) override {
        ClaimBodyPart(leftHand_, m_Avatar, eBodyParts::HP_LH, true);
        ClaimBodyPart(rightHand_, m_Avatar, eBodyParts::HP_RH, true);
        MountModule::MountInternal(id);
    }
    void UnMountInternal(bool isRestoreWeanpon) override {
        MountModule::UnMountInternal(isRestoreWeanpon);
        if (isRestoreWeanpon && !m_Avatar.isAwakeState() && !m_Avatar.isSwinScene()) FreeHands();
    }

private:
    void FreeHands() {
        leftHand_.End();
        rightHand_.End();
    }

    Avatar& m_Avatar;
    Claim<bool> leftHand_, rightHand_;  // hide the weapons
};

// Character previews mount without a ride state in their record.
class ActAvatarMount : public AvatarMount {
public:
    using AvatarMount::AvatarMount;
    void Mount(int id) override {
        if (id < 1)
            UnMount(true);
        else
            MountWhenSeen(id);
    }
};

}  // namespace

std::unique_ptr<IEntityModule> Avatar::NewModule(EntityModuleType kind) {
    return kind == EntityModuleType::MountModule ? std::make_unique<AvatarMount>(*this)
                                                 : LivingCreature::NewModule(kind);
}
std::unique_ptr<IEntityModule> ActAvatar::NewModule(EntityModuleType kind) {
    return kind == EntityModuleType::MountModule ? std::make_unique<ActAvatarMount>(*this) : Avatar::NewModule(kind);
}

}  // namespace client
