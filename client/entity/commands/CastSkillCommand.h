// Casts a skill: moves the caster if the skill does so, shows a warning area on the ground and plays the skill's
// behaviour. The class depends on who decides the cast: this file has the classes for casts ordered by the server,
// PlayerSkillCommand.h those for casts decided by this client.
//
//     CommandHolder<CastSkillCommand> cast = CastSkillCommand::CreateSkillCommad(1001, 0);
//     cast->Init(wolf, 1001, 1, hero.handle(), -1, -1, 0);
//     wolf.RunCommand(std::move(cast));
//
// Tables hold centimetres and milliseconds, the members here metres and seconds.
#pragma once

#include "client/entity/casts/SkillCondition.h"
#include "client/entity/commands/CommandPool.h"

namespace client {

class CastSkillCommand : public Command, public ICommandSupportMove {
public:
    static constexpr eCommandType Type = eCommandType::eCastSkillCommand;
    explicit CastSkillCommand(eCommandType type = Type) : Command(type) {}

    // Creates a command for a cast ordered by the server. If `chargeTime` is above 0, the creature charges the skill
    // until the server releases it.
    static CommandHolder<CastSkillCommand> CreateSkillCommad(int skillID, float chargeTime);
    // Creates a command for a cast decided by this client.
    static CommandHolder<CastSkillCommand> CreatePlayerSkillCommad(int skillID, bool isClient);

    // (`targetX`, `targetZ`) is where the caster aims at. Values below 0 mean no point.
    void Init(Creature& creature, int skillID, int skillLevel, int64_t targetHandle, float targetX, float targetZ,
              int moveType);
    // Sets where a cast ordered by the server moves the caster; (0, 0) and values below 0 mean no movement. The caster
    // gets there even if another command replaces the cast before its first update: a stalled connection delivers the
    // orders of a whole second at once.
    void SetMove(Vec2 to);

    int SkillID() const { return m_SkillID; }
    int SkillLevel() const { return m_SkillLevel; }
    const skillconfig* SkillConfig() const { return m_SkillConfig; }

    bool isSkill() const override { return true; }
    bool CanWalk() const override { return m_SkillConfig && m_SkillConfig->canMoveCast(); }
    bool IsChannelCommand() const override { return m_ChannelType != SkillChannelType::none; }
    bool isMoving() const override { return m_IsMoving; }
    Vec3 moveTargetPosition() const override { return {m_MovePosition.x, 0, m_MovePosition.y}; }
    ICommandSupportMove* supportMove() override { return this; }

    void OnAwake() override;
    bool SendMessage(eCommandMessage message, eCommandType type, int id, int param) override;
    void OnRemoveBuff(int buffID) override;
    void Reset() override;

protected:
    void OnStart() override;
    eCommandState OnUpdate() override { return OnBehaviorUpdate(); }
    eCommandState OnBehaviorUpdate() override;
    void OnStop(Command* nextCommand) override;
    void OnEnd() override;

    // The steps by which a cast starts: find position and targets, notify the server, play the behaviour.
    virtual void DoPrepare();
    virtual void DoServer() {}
    virtual void DoBehavior();
    void TellServer();

    void LoadSkillConfig(int skillID);
    void SetBehaviorTime();
    // Loads the behaviour and sets its target position, but doesn't start it. Returns null if it can't be loaded.
    ActionRunner* SetupBehavior();
    void TellMove(Vec2 to);
    template <class T>
    void SetVariable(int slot, T value) {
        if (ActionRunner* runner = m_ActionRunner.runner()) runner->SetSharedVariable(slot, std::move(value));
    }
    // Accepts any next command once the skill's own duration is over.
    void OnBehaviorTimeUpdate();
    eCommandState UpdateChannel();
    // Replaces this cast by the creature's next skill; returns eFail if that skill can't be cast.
    eCommandState CastNextSkill();

    // Finds the targets and the movement of casts decided by this client.
    void PrepareHere();
    void DoRedirectTarget();
    Creature* Target() const;

    int m_SkillID = 0, m_SkillLevel = 1;
    int64_t m_TargetHandle = 0;
    Vec2 m_TargetPosition{-1, -1};
    bool m_IsMoving = false;
    Vec2 m_MovePosition;
    int m_MoveType = 0;  // set by the server; 0: normal movement, otherwise a rush
    skillconfig* m_SkillConfig = nullptr;
    skillaction* m_SkillAction = nullptr;

    float m_BehaviorTime = 0;
    double m_BehaviorTimeStart = 0;  // when the behaviour started, in unscaled time; 0 for casts ordered by the server
    int m_NextSkillID = 0;           // skill that is cast automatically after this one
    double m_NextSkillDueTime = 0;
    SkillChannelType m_ChannelType = SkillChannelType::none;
    std::vector<CollideInfo> m_Targets;  // creatures that the cast hits; kept until the server is notified

private:
    void PlaceAtMoveTarget();
    Vec3 Ahead(const Vec3& base) const;
    void ShowAlarmRegion(const Vec3& basePos) const;

    void DoParseConfig();
    void DoParseNextSkill();
    void FindTarget();
    void FaceToFirstTarget();
    void DoCollideBySkill();
    void DoCollideSelf(const Vec3& basePos);
    void Collide(ColliderType type, CollideSort sort);

    void DoParseMoveConfig();
    void DoParseMoveSkill(const Vec3& direction, float distance, int movePass);
    std::optional<Vec2> WayOf(const Vec3& direction, float distance, int movePass) const;
    void PushBackWhenCloseToTarget();

    bool m_NeedRetarget = false;
    Vec3 castPos;  // origin of the skill's area
    float m_ChannelDuration = -1;
    int m_ChannelBuffID = 0;
    double mChannelEndTime = -1;
};

// A cast ordered by the server that lasts as long as its behaviour.
class CastSkillWithTimeCommand : public CastSkillCommand {
public:
    static constexpr eCommandType Type = eCommandType::eCastSkillWithTimeCommand;
    explicit CastSkillWithTimeCommand(eCommandType type = Type) : CastSkillCommand(type) {}

protected:
    void DoBehavior() override;
    eCommandState OnUpdate() override { return Command::OnBehaviorUpdate(); }
};

// Starts a skill's behaviour beside the creature's commands, without being a command itself.
struct CastTriggeredSkill {
    static void Run(Creature& creature, int skillID);
};

}  // namespace client
