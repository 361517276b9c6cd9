// Casts decided by this client: those of the local player, the player's pets and other creatures controlled here. They
// find their own movement and targets and notify the server. Some are charged in stages.
#pragma once

#include "client/entity/commands/CastSkillCommand.h"

namespace client {

class PlayerSkillCommand : public CastSkillCommand {
public:
    static constexpr eCommandType Type = eCommandType::ePlayerSkillCommand;
    PlayerSkillCommand() : CastSkillCommand(Type) {}
    bool OnCommandEvent(eCommandEvent event, int paramID) override;

protected:
    void OnStart() override;
    eCommandState OnUpdate() override;
    void OnComplete() override;
    void DoPrepare() override { PrepareHere(); }
    void DoServer() override;
};

class PlayerSkillCharged : public CastSkillWithTimeCommand {
public:
    static constexpr eCommandType Type = eCommandType::ePlayerSkillCharged;
    PlayerSkillCharged() : CastSkillWithTimeCommand(Type) {}
    eCommandTag CommandTag() const override { return eCommandTag::eChargeSkill; }

    // Returns the skill that the creature is charging now, or null.
    static PlayerSkillCharged* HeldBy(const Creature& creature);

    bool IsClient = true;  // false: the server decides when the charge is released
    bool isCharging() const { return mIsCharging; }
    void ServerChargeEnd(float x, float z);
    bool SendMessage(eCommandMessage message, eCommandType type, int id, int param) override;
    void Reset() override;

protected:
    void OnStart() override;
    eCommandState OnUpdate() override;
    void OnComplete() override;
    void DoBehavior() override;

private:
    void Charge();
    void ChargeCast();
    void BreakOff();
    void ShowChargeTime(float seconds) const;  // shows the charge time to the local player; 0 hides it

    // number that tells the behaviour which charge stage is new; it grows with every stage, also from one charge to the
    // next
    static inline int ChargeIndex = 1;
    std::vector<chargedSkillInfo> ChainSkills;  // remaining stages of the charge
    int m_FirstSkillID = 0;                     // skill of the first stage
    double mStartChargeTime = 0;
    bool mIsCharging = false;
};

}  // namespace client
