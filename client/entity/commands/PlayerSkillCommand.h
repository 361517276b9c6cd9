// Casts that are decided here: of the player, his pet, and whomever this client leads. They find their own way and
// targets and tell the server. Some hold a charge, stage by stage.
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

    // The one that a creature charges now.
    static PlayerSkillCharged* HeldBy(const Creature& creature);

    bool IsClient = true;  // held here; or else the server says when it is released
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
    void ShowChargeTime(float seconds) const;  // to the player; 0: it is over

    static inline int ChargeIndex = 1;          // counts the stages of all casts
    std::vector<chargedSkillInfo> ChainSkills;  // to come
    int m_FirstSkillID = 0;                     // what it began as
    double mStartChargeTime = 0;
    bool mIsCharging = false;
};

}  // namespace client
