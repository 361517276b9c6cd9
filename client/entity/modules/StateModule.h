// What a creature may do at the moment: conditions set by the client, stored as bits, and the actions they forbid.
//
//     creature.SetAbnormalCondition(eAbnormalConditions::eBuffDizzy, true);
//     creature.stateModule()->CanWalk();      // false
#pragma once

#include "client/entity/creature/eEntityStates.h"
#include "client/entity/modules/IEntityModule.h"
#include "engine/core/Sequence.h"

namespace client {

class StateModule : public IEntityModule {
public:
    enum class LogicState { None = 0, Awake = 1, Swin = 2 };

    explicit StateModule(Creature& owner) : m_Owner(owner) {}
    EntityModuleType typeID() const override { return EntityModuleType::StateModule; }
    void OnRecycle() override;

    bool CanWalk() const;
    bool CanUseSkill() const;
    bool CanAttack() const;
    bool CanChangeOutfitVisible() const;
    void OnUseSkill();  // enters the battle state for a while, if the creature's kind has one

    uint32_t AbnormalConditions() const { return m_AbnormalConditions; }
    // Test whether all given conditions are set, whether none is, or which of them are.
    bool GetAbnormalCondition(uint32_t condition) const { return (m_AbnormalConditions & condition) == condition; }
    bool Not(uint32_t condition) const { return (m_AbnormalConditions & condition) == 0; }
    uint32_t CheckAbnormalCondition(uint32_t flag) const { return m_AbnormalConditions & flag; }
    // `shootEvent`: notifies the creature's scripts of a change.
    void SetAbnormalCondition(uint32_t condition, bool v, bool shootEvent);
    void ClearAbnormalCondition(uint32_t keep) { m_AbnormalConditions &= keep; }

    // Returns the state that was set with SetLogicState, unless the creature swims or is awakened: these states take
    // precedence.
    int logicState() const;
    void SetLogicState(int state) { m_LogicState = state; }

private:
    static Sequence LeaveBattle(Ref<Creature> owner, int kind);

    Creature& m_Owner;
    SequenceHandle m_UseSkillBattleStateCoroutine;
    uint32_t m_AbnormalConditions = 0;
    int m_LogicState = 0;
};

}  // namespace client
