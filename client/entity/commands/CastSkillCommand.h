// A skill being cast, as every creature does it: a move of its own, a warning on the ground, and the skill's behaviour.
// Who decides the cast chooses the class: casts that the server orders are made here, the player's own in
// PlayerSkillCommand.h.
//
//     CommandHolder<CastSkillCommand> cast = CastSkillCommand::CreateSkillCommad(1001, 0);
//     cast->Init(wolf, 1001, 1, hero.handle(), -1, -1, 0);
//     wolf.RunCommand(std::move(cast));
//
// Tables hold centimetres and milliseconds; here are metres and seconds.
#pragma once

#include "client/entity/casts/SkillCondition.h"
#include "client/entity/commands/CommandPool.h"

namespace client {

class CastSkillCommand : public Command, public ICommandSupportMove {
public:
    static constexpr eCommandType Type = eCommandType::eCastSkillCommand;
    explicit CastSkillCommand(eCommandType type = Type) : Command(type) {}

    // For a cast of the server; one with a charge time is held until the next.
    static CommandHolder<CastSkillCommand> CreateSkillCommad(int skillID, float chargeTime);
    // For one that is decided here.
    static CommandHolder<CastSkillCommand> CreatePlayerSkillCommad(int skillID, bool isClient);

    // A point of the server's is where it moves to; of the player's, where it aims. Below 0: none.
    void Init(Creature& creature, int skillID, int skillLevel, int64_t targetHandle, float targetX, float targetZ,
              int moveType);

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

    // The steps of its start: where and whom, word to the server, the skill's behaviour.
    virtual void DoPrepare();
    virtual void DoServer() {}
    virtual void DoBehavior();
    void TellServer();

    void LoadSkillConfig(int skillID);
    void SetBehaviorTime();
    // Loaded and told where to go, but not started. None when it can't be loaded.
    ActionRunner* SetupBehavior();
    void TellMove(Vec2 to);
    template <class T>
    void SetVariable(int slot, T value) {
        if (ActionRunner* runner = m_ActionRunner.runner()) runner->SetSharedVariable(slot, std::move(value));
    }
    // Once the skill's own time is over, anything may follow.
    void OnBehaviorTimeUpdate();
    eCommandState UpdateChannel();
    // The creature's next cast takes this one's place. Fails when it refuses.
    eCommandState CastNextSkill();

    // Casts decided here find their own targets and ways.
    void PrepareHere();
    void DoRedirectTarget();
    Creature* Target() const;

    int m_SkillID = 0, m_SkillLevel = 1;
    int64_t m_TargetHandle = 0;
    Vec2 m_TargetPosition{-1, -1};
    bool m_IsMoving = false;
    Vec2 m_MovePosition;
    int m_MoveType = 0;  // of the server: other than 0 is a rush
    skillconfig* m_SkillConfig = nullptr;
    skillaction* m_SkillAction = nullptr;

    float m_BehaviorTime = 0;
    double m_BehaviorTimeStart = 0;  // unscaled, as all times here; 0 for casts of the server
    int m_NextSkillID = 0;           // that follows by itself
    double m_NextSkillDueTime = 0;
    SkillChannelType m_ChannelType = SkillChannelType::none;
    std::vector<CollideInfo> m_Targets;  // until the server has been told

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
    Vec3 castPos;  // where its blows count from
    float m_ChannelDuration = -1;
    int m_ChannelBuffID = 0;
    double mChannelEndTime = -1;
};

// Ordered by the server, for as long as its behaviour lasts.
class CastSkillWithTimeCommand : public CastSkillCommand {
public:
    static constexpr eCommandType Type = eCommandType::eCastSkillWithTimeCommand;
    explicit CastSkillWithTimeCommand(eCommandType type = Type) : CastSkillCommand(type) {}

protected:
    void DoBehavior() override;
    eCommandState OnUpdate() override { return Command::OnBehaviorUpdate(); }
};

// Runs beside whatever the creature does, in no layer: only its behaviour is started.
struct CastTriggeredSkill {
    static void Run(Creature& creature, int skillID);
};

}  // namespace client
