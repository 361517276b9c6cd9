// Commands that move a creature. Walks run in layer 1, beside the main action.
#pragma once

#include "client/entity/commands/AnyCommand.h"

namespace client {

class NavMeshPathEx;

// Moves to a point on the ground at the creature's own speed.
class SteppingCommand : public AnyCommand {
public:
    using AnyCommand::AnyCommand;
    int CommandLayer() const override { return 1; }
    // Lets the creature's running walk go on at this speed, in metres per second, but at most at the creature's own. The
    // next order to walk ends this, even if it has the same destination.
    static void SetPace(const Creature& walker, float speed);
    void Reset() override;

protected:
    // Takes the next step toward `target`. Returns true on arrival.
    bool StepTo(const Vec3& target);
    // Plays the walk animation at the speed of the movement.
    void RunWalkAnimation();
    void FollowMoveSpeed();

    float m_MinAnimtorSpeed = 0.01f, m_MaxAnimtorSpeed = 2;

private:
    float AnimatorSpeed() const;

    float m_AnimtorSpeed = 1;
    float pace_ = 1;  // share of the creature's speed
};

// A movement ordered by the server, in a straight line.
class AnyCommandMove : public SteppingCommand {
public:
    static constexpr eCommandType Type = eCommandType::eAnyCommandMove;
    AnyCommandMove() : SteppingCommand(Type) {}
    void Init(Creature& cc, int p, const Vec3& target);
    // Lets the creature's running move end at another place close by, without turning the creature. If something else
    // than a move interrupts it, the creature is put there at once. If something else moves the creature on the way, such
    // as a leap, the move ends. Returns false if the creature doesn't walk, or is being pushed.
    static bool EndAt(const Creature& walker, const Vec3& place);
    // If the creature takes its last steps to such a place, ends them where it is, so that a leap can begin.
    static void EndHere(Creature& walker);

    void OnAwake() override;

private:
    void OnStart() override;
    eCommandState OnUpdate() override;
    void OnStop(Command* nextCommand) override;
    void OnEnd() override;

    bool IsLedAway() const;  // whether something else has moved the creature since the latest step

    Vec3 mTargetPosition;
    bool m_IsSamePos = false, endsThere_ = false;
    Vec2 latest_;  // where the latest step has led, if `endsThere_`
};

// A walk along the path in the creature's NavModule. The position is sent to the server at each corner, and at
// intervals between them.
class WalkNavMeshCommand : public SteppingCommand, public ICommandSupportMove {
public:
    static constexpr eCommandType Type = eCommandType::eWalkNavMeshCommand;
    WalkNavMeshCommand() : SteppingCommand(Type) {}
    void Init(Creature& cc, int p, const Vec3& target);

    bool isMoving() const override { return !m_HasError; }
    Vec3 moveTargetPosition() const override { return m_TargetPosition; }
    ICommandSupportMove* supportMove() override { return this; }
    // Keeps the running walk from reporting its stop, because the server already knows the position.
    static void KeepStopToItself(const Creature& walker);
    // Reports to the server that the creature moves from `start` to the next corner.
    void SendToServer(const Vec3& start);

    void OnAwake() override;

private:
    void OnStart() override;
    eCommandState OnUpdate() override;
    void OnStop(Command* nextCommand) override;
    void OnEnd() override;
    void OnComplete() override;

    NavMeshPathEx& Path() const;
    bool NextPathNode();
    void SendWhenDue();
    void CheckIfArrived();

    Vec3 m_TargetPosition, m_NextPos;
    double m_LastSyncTime = 0;
    bool m_HasError = false;
};

// Parameters of the jump behaviour.
struct JumpParams {
    std::vector<int> poseIDs;
    float speed = 0, switchTime = 0;
    bool randomPose = false, playEndAct = true;
    int startEffect = 0, endEffect = 0;
};

class JumpCommand : public AnyCommand {
public:
    static constexpr eCommandType Type = eCommandType::eJumpCommand;
    static constexpr int JumpBehavior = 5000;
    JumpCommand() : AnyCommand(Type) {}
    void Init(Creature& cc, int p, const Vec3& target, JumpParams params);

private:
    void OnStart() override;

    Vec3 mTargetPosition;
    JumpParams params_;
};

// Teleports the creature, which reaches the destination even if the command is interrupted.
class TeleportCommand : public Command {
public:
    static constexpr eCommandType Type = eCommandType::eTeleportCommand;
    TeleportCommand() : Command(Type) {}
    // `extraID` is the skill to which the behaviour belongs, or for teleport points the station where the ride begins.
    void Init(Creature& cc, int id, int p, const Vec3& target, int extraID, int dir, int camYaw, bool isTeleportPoint);
    bool isTeleportPoint() const { return m_IsTeleportPoint; }

    void OnAwake() override;

private:
    eCommandState OnUpdate() override { return OnBehaviorUpdate(); }
    void OnComplete() override;

    Vec3 m_TargetPosition;
    int m_ActionID = 0, m_ExtraID = 0, m_FinalDir = -1, m_CamYaw = -1;
    bool m_IsTeleportPoint = false;
};

}  // namespace client
