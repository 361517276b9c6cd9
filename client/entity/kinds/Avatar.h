// People: the local player, other players, robots and character previews. Their outfit, boat, mount and awakened form
// are attributes of their record, which is an `actor_attr` for players.
#pragma once

#include "client/actor/model/eBodyParts.h"
#include "client/entity/kinds/LivingCreature.h"

namespace client {

struct SwinConfig;

// Bits of the attribute P_ACTOR_STATE.
struct eActorState {
    enum Bit : uint32_t {
        esChangeModel = 1 << 1,
        esSwim = 1 << 2,
        esJuniorWine = 1 << 3,
        esSeniorWine = 1 << 4,
        esHotspringModel = 1 << 5,
        esSZBossOwner = 1 << 6,
        esYJBossOwner = 1 << 7,
        esAttacked = 1 << 8,
        esWatcher = 1 << 9
    };
};

class Avatar;

// State that is reset whenever the avatar is taken from the pool.
struct AvatarLife {
    bool m_IsBoat = false, m_IsSwimState = false, m_IsSwimScene = false;  // states as last displayed
    bool m_AwakeState = false;
    Ref<Avatar> mAggressor, mBeAttackeder;  // the player who attacked this one, and the player whom this one attacked
};

class Avatar : public LivingCreature, public AvatarLife {
public:
    uint32_t serverTeamID() const override { return GetAttrUInt(actor_def::P_TEAM_ID); }
    uint32_t actorState() const { return GetAttrUInt(actor_def::P_ACTOR_STATE); }
    bool GetActorStateValue(uint32_t bits) const { return actorState() & bits; }

    // ---- outfit. In the mask P_SHOW_INFO, bit n hides the body parts n and n + 32.
    int weaponID() const override { return GetAttrInt(actor_def::P_WEAPON); }
    int GetWingID() const;
    void SetFacadeVisible(int newMask, int oldMask);
    bool IsBodyPartVisible_Internal(eBodyParts part) const;
    bool IsBodyPartVisible(const AttachmentSlot& slot) const override;
    void SetWingAnimationEnable(bool value);
    bool IsBodyLoaded() const override;
    bool IsAllLoadFinish() const;
    // Replaces the whole outfit. `bodyParts` holds pairs: part, id, part, id.
    void ChangeAvatar(int modelId, int weaponId, const std::vector<int>& bodyParts, int haloId, int runeId,
                      bool hideWing, bool enableWingAnimation, bool hideFlow, float modelAssetCacheTime);
    // Does nothing; kept for older scripts.
    void ChangeAvatar(int, int, const std::vector<int>&, int, int, bool, bool, bool) {}
    void ChangeAwakeAvatar(int modelId, int weaponId, const std::vector<int>& bodyParts, bool enableWingAnimation);

    // ---- swimming, boats and mounts
    bool isSwinScene() const override { return GetActorStateValue(eActorState::esHotspringModel); }
    void ShowSwimState(int newActorState);
    void ResetSwinState() { m_IsBoat = m_IsSwimState = m_IsSwimScene = false; }
    int GetBoatId() const;
    // Puts the avatar into the boat that its state selects. Returns the boat's id, or 0 if there is no boat.
    int MountBoat();
    void MountBoat(int id);
    bool IsBoating() const override { return GetBoatId() != 0; }

    // ---- awakening: transformation into a stronger form
    bool isAwakeState() const override { return m_AwakeState; }
    void PlayAwakeCommand(bool isAwake, int modelId);
    bool CommandAwake(bool isAwake, int modelId);
    bool CommandRelive() override;

    // ---- which player attacked which. Only attacks on the local player are recorded, and none by monsters.
    Avatar* BeAttackeder() const { return mBeAttackeder.get(); }
    void SetAttackeder(Creature* creature);
    void SetAggressor(Avatar& aggressor);
    void SetAttackTarget(Creature& target) override { SetAttackeder(&target); }
    // Forgets whom this player attacked and who attacked it. Those players forget all their attacks, too, and so on
    // along the chain.
    void RelieveAttack();

    void InitProperty() override;
    void OnInitVisible() override;
    bool IntAttrChangeHandler(int key, int old_value) override;
    bool UIntAttrChangeHandler(int key, uint32_t old_value) override;
    void OnStateChange(int new_value, int old_value) override;
    void OnHPChange(uint64_t new_value, uint64_t old_value) override;
    void OnAfterBodyPartChanged(AttachmentSlot& slot, bool changeSkeleton) override;
    void OnAttachmentChanged(AttachmentSlot& slot, bool changeSkeleton) override;
    void Awake() override;
    void BeginLife() override {
        LivingCreature::BeginLife();
        Renew<AvatarLife>(*this);
    }

    BOOST_DESCRIBE_CLASS(Avatar, (LivingCreature),
                         (ShowSwimState,
                          (void(int, int, const std::vector<int>&, int, int, bool, bool, bool, float))ChangeAvatar,
                          (void(int, int, const std::vector<int>&, int, int, bool, bool, bool))ChangeAvatar,
                          ChangeAwakeAvatar, SetWingAnimationEnable, PlayAwakeCommand, BeAttackeder, weaponID),
                         (), ())

protected:
    void InitActor() override;
    std::unique_ptr<IEntityModule> NewModule(EntityModuleType kind) override;

private:
    void PushSwimPose(const SwinConfig& swimming, uint32_t boats);
    void PopSwimPose(const SwinConfig& swimming);
};

// A character preview or stage actor that belongs to no world. Scripts choose its outfit.
class ActAvatar : public Avatar {
public:
    void OnRespawn() override;

    BOOST_DESCRIBE_CLASS(ActAvatar, (Avatar), (), (), ())

protected:
    void InitActor() override;
    std::unique_ptr<IEntityModule> NewModule(EntityModuleType kind) override;

private:
    void TakeRecord();
};

}  // namespace client
