// Commands for birth, death, awakening and revival.
#pragma once

#include "client/entity/commands/CommandPool.h"
#include "client/entity/commands/ParentCommand.h"

namespace client {

class BornCommand : public Command {
public:
    static constexpr eCommandType Type = eCommandType::eBornCommand;
    BornCommand() : Command(Type) {}
    void Init(Creature& cc, int id, int p, float delay, int skillID, int soundID);

    void OnAwake() override;

private:
    eCommandState OnUpdate() override { return OnBehaviorUpdate(); }
    void OnComplete() override;

    int mBehaviorID = 0, mSkillID = 0, mSoundID = 0;
    float mDelay = 0;
};

// How a creature died, as far as it affects the death behaviour.
struct DeathParams {
    // id of the skill action that killed the creature; 0: the creature plays its own death behaviour
    int SkillID = 0;
    int skillBehaviorID = 0;  // the behaviour that the skill action `SkillID` makes the dying creature play
    int KickDis = 0;          // how far the last hit throws the creature, in centimetres
    int KickType = 0;         // direction of the throw; 0: where the killer faces, otherwise away from the killer
    bool isBaiShi = false;    // the creature always plays its own death behaviour
    float delayRemove = 0;
    int64_t killer = 0;
    int soundID = 0;
};

class DeadCommand : public Command {
public:
    static constexpr eCommandType Type = eCommandType::eDeadCommand;
    DeadCommand() : Command(Type) {}
    void Init(Creature& cc, int id, int p, const DeathParams& death);

    void OnAwake() override;

private:
    eCommandState OnUpdate() override;
    void OnComplete() override;
    void StartDying();
    void HideNameOfDead() const;
    bool LoadDeath(ActionRunner* runner);
    std::optional<Vec3> KickTarget() const;

    int m_BehaviorID = 0;
    DeathParams death_;
    bool m_IsDying = false;
};

// Changes a creature's model when it awakens or returns to normal. If the local player awakens, its awakening skill is
// cast next.
class AwakeCommand : public ParentCommand {
public:
    static constexpr eCommandType Type = eCommandType::eAwakeCommand;
    AwakeCommand() : ParentCommand(Type) {}
    void Init(Creature& cc, bool isAwakeState, int modelId);

    void OnAwake() override;

private:
    eCommandState OnUpdate() override;
    void OnComplete() override;
    CommandPtr CreateAwakeningCast();

    int m_ModelId = 0;
    bool m_AwakeState = false;
};

class ReliveCommand : public Command {
public:
    static constexpr eCommandType Type = eCommandType::eReliveCommand;
    ReliveCommand() : Command(Type) {}
    void Init(Creature& cc, int id, int p);

    void OnAwake() override;

private:
    eCommandState OnUpdate() override { return OnBehaviorUpdate(); }
    void OnComplete() override;
    int m_BehaviorID = 0, lying_ = -1;
};

}  // namespace client
