// The ways in which creatures get elsewhere. Walks run in the layer beside what a creature does.
#pragma once

#include "client/entity/commands/AnyCommand.h"

namespace client {

class NavMeshPathEx;

// Steps to a point on the ground, at the creature's own speed and pace.
class SteppingCommand : public AnyCommand {
public:
    using AnyCommand::AnyCommand;
    int CommandLayer() const override { return 1; }

protected:
    // True when it is there.
    bool StepTo(const Vec3& target);
    // As fast as it walks.
    void RunWalkAnimation();
    void FollowMoveSpeed();

    float m_MinAnimtorSpeed = 0.01f, m_MaxAnimtorSpeed = 2;

private:
    float m_AnimtorSpeed = 1;
};

// Where the server has it going: straight there.
class AnyCommandMove : public SteppingCommand {
public:
    static constexpr eCommandType Type = eCommandType::eAnyCommandMove;
    AnyCommandMove() : SteppingCommand(Type) {}
    void Init(Creature& cc, int p, const Vec3& target);

    void OnAwake() override;

private:
    void OnStart() override;
    eCommandState OnUpdate() override;
    void OnStop(Command* nextCommand) override;
    void OnEnd() override;

    Vec3 mTargetPosition;
    bool m_IsSamePos = false;
};

// Along the creature's way through the map (NavModule). The server is told at each corner, and now and then between.
class WalkNavMeshCommand : public SteppingCommand, public ICommandSupportMove {
public:
    static constexpr eCommandType Type = eCommandType::eWalkNavMeshCommand;
    WalkNavMeshCommand() : SteppingCommand(Type) {}
    void Init(Creature& cc, int p, const Vec3& target);

    bool isMoving() const override { return !m_HasError; }
    Vec3 moveTargetPosition() const override { return m_TargetPosition; }
    ICommandSupportMove* supportMove() override { return this; }
    // The server knows already where the creature is: its walk won't tell where it was stopped.
    static void KeepStopToItself(const Creature& walker);
    // It goes on from here to the next corner.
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

// What the jump's behaviour is told.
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

// However it ends, the creature is there then.
class TeleportCommand : public Command {
public:
    static constexpr eCommandType Type = eCommandType::eTeleportCommand;
    TeleportCommand() : Command(Type) {}
    // `extraID` is the behaviour's skill, or the station of a ride from a teleport point.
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
