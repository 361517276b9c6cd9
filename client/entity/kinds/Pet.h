// A creature that follows a player and fights for that player. It takes its team and hit flags from its owner.
#pragma once

#include "client/entity/kinds/NPC.h"
#include "client/entity/settings/SwitchPriorities.h"

namespace client {

// State that is reset whenever the pet is taken from the pool.
struct PetLife {
    const monsterconfig* m_MonsterConfig = nullptr;
    PET_KIND m_Type = PET_KIND::ePET;
};

class Pet : public NPCBase, public PetLife {
public:
    PET_KIND petKind() const override { return m_Type; }
    void SetPetType(int kind) { m_Type = PET_KIND(kind); }
    int GetPetType() const { return int(m_Type); }

    bool IsDead() const override { return false; }  // pets are never dead, they only rest
    // Its AI rests until it is revived, not only until the death behaviour ends.
    void OnCommandDeadComplete() override { SetCurrentTarget(nullptr, true); }
    int collider2DLogicFlag() const override;
    uint32_t serverTeamID() const override;

    void SetEntityAttr(CountedPtr<entity_attr> record) override;
    void InitProperty() override;
    void InitAIProperty() override;
    void SetHUDName(const std::string& name, bool fadeout) override;
    void SetNameColorWithAttr();
    bool IntAttrChangeHandler(int key, int old_value) override;
    bool UIntAttrChangeHandler(int key, uint32_t old_value) override;

    bool CommandDead(bool kick, int dispear, int64_t killer) override;
    void DoNormalCommandDead(bool kick, int dispear, bool isBaiShi, float delayRemove, int64_t killer) override;
    void DespawnSelf_Impl(float delay) override;
    void BeginLife() override {
        NPCBase::BeginLife();
        Renew<PetLife>(*this);
    }

    BOOST_DESCRIBE_CLASS(Pet, (NPCBase), (SetPetType, GetPetType), (), ())

protected:
    const Creature* Owner() const;  // null if the owner isn't in the world
};

class OtherPet : public Pet {
public:
    int GetSwitchPriority() const override { return SwitchPriorities::OtherPetSwitchPriority; }
    void InitAIProperty() override;
    void InitAIState() override {}  // its AI runs on its owner's client
    // ignores the argument: sets the owner's camp or neutral, as configured for the pet's kind
    void SetCampValue(int) override;

    BOOST_DESCRIBE_CLASS(OtherPet, (Pet), (), (), ())
};

}  // namespace client
