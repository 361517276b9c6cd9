#include "client/entity/commands/MoveCommands.h"

#include "client/action/ActionDefine.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/modules/NavModule.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/entity/world/EntityMoveExtend.h"

namespace client {

// ---- SteppingCommand

void SteppingCommand::SetPace(const Creature& walker, float speed) {
    auto* walk = dynamic_cast<SteppingCommand*>(walker.RunningMoveCommand());
    if (walk && walker.MoveSpeed() > 0) walk->pace_ = Clamp01(speed / walker.MoveSpeed());
}
void SteppingCommand::Reset() {
    AnyCommand::Reset();
    pace_ = 1;
}

bool SteppingCommand::StepTo(const Vec3& target) {
    Creature& creature = *m_Creature;
    const Vec2 step =
        MoveTowards(creature.GetPosition2D(), target.xz(), creature.localDeltaTime() * creature.MoveSpeed() * pace_);
    const bool isThere = SqrDistance(step, target.xz()) < 1e-4f;
    creature.SetLocationXZ(isThere ? target.x : step.x, isThere ? target.z : step.y);
    return isThere;
}

// Returns the speed of the walk animation that matches the movement, within limits.
float SteppingCommand::AnimatorSpeed() const {
    return std::max(m_MinAnimtorSpeed, pace_ * WalkFactor(*m_Creature, m_MinAnimtorSpeed, m_MaxAnimtorSpeed));
}

void SteppingCommand::RunWalkAnimation() {
    m_AnimtorSpeed = AnimatorSpeed();
    if (m_Creature->CurrentAnimationID() == CommandDefines::cWalkAnimationID)
        m_Creature->SetAnimatorSpeed(m_AnimtorSpeed);
    else if (CommandDefines::cWalkAnimationID >= 0)
        m_Creature->RunAnimator(CommandDefines::cWalkAnimationID, false, m_AnimtorSpeed);
}

void SteppingCommand::FollowMoveSpeed() {
    const float factor = AnimatorSpeed();
    if (factor != std::exchange(m_AnimtorSpeed, factor)) m_Creature->SetAnimatorSpeed(factor);
}

// ---- AnyCommandMove

void AnyCommandMove::Init(Creature& cc, int p, const Vec3& target) {
    Begin(cc, p);
    mTargetPosition = target;
    m_IsSamePos = cc.Position2DEquals(target);
    endsThere_ = false;
}

bool AnyCommandMove::EndAt(const Creature& walker, const Vec3& place) {
    auto* move = dynamic_cast<AnyCommandMove*>(walker.RunningMoveCommand());
    if (!move || walker.MoveSpeed() <= 0 || walker.HasMoveTween()) return false;
    move->mTargetPosition = place;
    move->m_IsSamePos = false;
    move->endsThere_ = true;
    move->latest_ = walker.GetPosition2D();
    SetPace(walker, walker.MoveSpeed());
    return true;
}

void AnyCommandMove::EndHere(Creature& walker) {
    auto* move = dynamic_cast<AnyCommandMove*>(walker.RunningMoveCommand());
    if (move && std::exchange(move->endsThere_, false)) walker.StopMoveCommand(false);
}

bool AnyCommandMove::IsLedAway() const {
    return endsThere_ && SqrDistance(m_Creature->GetPosition2D(), latest_) > 1e-4f;
}

void AnyCommandMove::OnAwake() {
    if (!m_IsSamePos) m_Creature->SetIsMoving(true);
}

void AnyCommandMove::OnStart() {
    if (m_IsSamePos) return;
    Creature& creature = *m_Creature;
    RunWalkAnimation();
    creature.FaceToXZ(mTargetPosition.x, mTargetPosition.z, creature.TurnSpeed());
    const bool isPlayer = creature.IsEntityOf(TYPE_MAIN_PLAYER);
    creature.OnMoveCommandStart(int(Type), mTargetPosition,
                                isPlayer ? Distance(creature.GetPosition3D(), mTargetPosition) : 0);
}

eCommandState AnyCommandMove::OnUpdate() {
    if (m_IsSamePos) return eCommandState::eFail;
    if (IsLedAway()) return eCommandState::eSuccess;
    FollowMoveSpeed();
    const bool isStuck = endsThere_ && m_Creature->MoveSpeed() <= 0;
    if (isStuck) m_Creature->SetLocationXZ(mTargetPosition.x, mTargetPosition.z);
    const bool isThere = isStuck || StepTo(mTargetPosition);
    latest_ = m_Creature->GetPosition2D();
    return isThere ? eCommandState::eSuccess : eCommandState::eRunning;
}

void AnyCommandMove::OnStop(Command* nextCommand) {
    const bool walksOn = nextCommand && nextCommand->CommandType() == Type;
    if (endsThere_ && !walksOn && !IsLedAway()) m_Creature->SetLocationXZ(mTargetPosition.x, mTargetPosition.z);
    m_Creature->SetIsMoving(false);
    m_Creature->OnMoveCommandStop(int(Type), int(nextCommand ? nextCommand->CommandType() : eCommandType::eInvalid));
}

void AnyCommandMove::OnEnd() {
    if (m_IsSamePos) return;
    m_Creature->SetIsMoving(false);
    const bool leaps = IsLedAway() && m_Creature->CurrentAnimationID() != CommandDefines::cWalkAnimationID;
    if (!leaps) m_Creature->RunAnimator(CommandDefines::cIdleAnimationID, false, 1);
    m_Creature->OnMoveCommandEnd(int(Type), int(eMoveCommandEndMode::MoveCommandEnd));
}

// ---- WalkNavMeshCommand

void WalkNavMeshCommand::Init(Creature& cc, int p, const Vec3& target) {
    Begin(cc, p);
    m_TargetPosition = target;
    m_HasError = false;
    syncPositionWhenStoped = true;
    m_MinAnimtorSpeed = CommandDefines::cMinAnimtorSpeed;
    m_MaxAnimtorSpeed = CommandDefines::cMaxAnimtorSpeed;
    Path().SmoothPath();
}

NavMeshPathEx& WalkNavMeshCommand::Path() const {
    return m_Creature->navModule()->navMeshPathEx();
}

void WalkNavMeshCommand::OnAwake() {
    EntityMoveExtend::RegWalker(*m_Creature);
    m_Creature->SetIsMoving(true);
}

void WalkNavMeshCommand::OnStart() {
    m_HasError = !m_Creature->CanWalk() || !NextPathNode();
    if (m_HasError) return;
    RunWalkAnimation();
    m_Creature->OnMoveCommandStart(int(Type), m_TargetPosition, 0);
}

bool WalkNavMeshCommand::NextPathNode() {
    if (Path().MoveToNextNode(m_NextPos)) return false;
    m_Creature->FaceToXZ(m_NextPos.x, m_NextPos.z, m_Creature->TurnSpeed());
    SendToServer(m_Creature->GetPosition3D());
    return true;
}

eCommandState WalkNavMeshCommand::OnUpdate() {
    if (m_HasError) return m_CommandState = eCommandState::eFail;
    FollowMoveSpeed();
    if (StepTo(m_NextPos)) return m_CommandState = NextPathNode() ? eCommandState::eRunning : eCommandState::eSuccess;
    SendWhenDue();
    return m_CommandState = eCommandState::eRunning;
}

void WalkNavMeshCommand::OnStop(Command* nextCommand) {
    const int next = int(nextCommand ? nextCommand->CommandType() : eCommandType::eInvalid);
    // If the next command is a walk, it continues from here and no stop is reported.
    if (next != int(Type)) {
        m_Creature->SetIsMoving(false);
        if (!nextCommand && m_Creature->CheckIfArrivedTeleport()) return;
        CheckIfArrived();
    }
    m_Creature->OnMoveCommandStop(int(Type), next);
}

void WalkNavMeshCommand::OnEnd() {
    Creature& creature = *m_Creature;
    if (m_HasError) creature.SendMoveToServer(creature.GetPosition3D(), creature.GetPosition3D(), false);
    const bool isTeleported = creature.CheckIfArrivedTeleport();
    creature.SetIsMoving(false);
    // The local player may be led by a joystick, so he decides himself in OnMoveCommandEnd.
    if (!creature.IsEntityOf(TYPE_MAIN_PLAYER)) creature.navModule()->StandSoon();
    creature.OnMoveCommandEnd(int(Type), int(isTeleported ? eMoveCommandEndMode::WalkCommandTeleportEnd
                                                          : eMoveCommandEndMode::WalkCommandEnd));
}

void WalkNavMeshCommand::OnComplete() {
    EntityMoveExtend::UnRegWalker(*m_Creature);
    m_Creature->OnWalkCommandComplete();
    SteppingCommand::OnComplete();
}

// ---- JumpCommand

void JumpCommand::Init(Creature& cc, int p, const Vec3& target, JumpParams params) {
    AnyCommand::Init(cc, JumpBehavior, p, 0);
    mTargetPosition = target;
    params_ = std::move(params);
}

void JumpCommand::OnStart() {
    ActionRunner* runner = m_Creature->mainActionRunner();
    const bool isLoaded = LoadBehavior(runner, JumpBehavior);
    if (isLoaded) {
        m_Creature->DetectGround(mTargetPosition.x, mTargetPosition.z, mTargetPosition.y);
        runner->SetSharedVariable(V_MOVETO, mTargetPosition);
        runner->SetSharedVariable(F_SWITCHTIME, params_.switchTime);
        runner->SetSharedVariable(B_RANDOMPOSE, params_.randomPose);
        runner->SetSharedVariable(M_POSEIDS, params_.poseIDs);
        runner->SetSharedVariable(F_MOVESPEED, params_.speed);
        runner->SetSharedVariable(N_EFF0, params_.startEffect);
        runner->SetSharedVariable(N_EFF1, params_.endEffect);
        runner->SetSharedVariable(B_PLAY_END_ACT, params_.playEndAct);
    }
    StartBehavior(runner, isLoaded);
    m_Creature->OnMoveCommandStart(int(Type), mTargetPosition, 0);
}

}  // namespace client
