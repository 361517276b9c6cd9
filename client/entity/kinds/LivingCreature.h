// A creature with health. Its state is kept in its attribute record, which the server updates.
#pragma once

#include "client/entity/creature/Creature.h"

namespace client {

class LivingCreature : public Creature {
public:
    // Returns true from the beginning of the death animation on. A creature without any maximum health is never dead.
    bool IsDead() const override;
    int64_t HP() const override { return int64_t(GetAttrULong(creature_def::P_HP)); }
    int64_t MAXHP() const override { return int64_t(GetAttrULong(creature_def::P_MAXHP)); }
    bool IsNetworkStateBattle() const override { return HasServerState(eEntityState::esStateBattle); }
    int BodyID() const override { return GetAttrInt(entity_def::P_MODELID); }

    void OnHPChange(uint64_t new_value, uint64_t old_value) override;
    using Creature::RefreshAllBodyParts;
    void RefreshAllBodyParts(int modelId, int weaponId, const std::vector<int>& bodyParts) override;
    void OnInitVisible() override { RefreshFlowObjects(); }
    void EndDeath() override;

    BOOST_DESCRIBE_CLASS(LivingCreature, (Creature), (IsDead), (), ())

protected:
    bool HasServerState(uint32_t bit) const { return uint32_t(GetAttrInt(creature_def::P_STATE)) & bit; }
    float RecordAttackSpeed() const { return float(GetAttrInt(creature_def::P_ATTACK_SPEED)) * 0.001f; }
    int StandPoint() const { return GetAttrInt(creature_def::P_STAND_POINT); }
};

}  // namespace client
