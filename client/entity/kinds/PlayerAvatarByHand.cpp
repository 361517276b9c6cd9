// The local player as his fingers and the stick lead him: markers, a walk that waits, his chosen target.
#include "client/actor/model/PoseHeightOffset.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/models/PlayerAvatarModel.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/gamestate/input/PlayerAvatarControl.h"
#include "client/gamestate/input/PlayerInput.h"

namespace client {

void PlayerAvatar::SetEntityAttr(CountedPtr<entity_attr> record) {
    if (auto* own = dynamic_cast<actor_attr*>(record.get()))
        PlayerAvatarModel::Instance().SetAttribute(CountedPtr<actor_attr>(own));
    Creature::SetEntityAttr(std::move(record));
}

void PlayerAvatar::Update() {
    Creature::Update();
    UpdateTailCommand();
}

void PlayerAvatar::UpdateTailCommand() {
    if (!m_TailCommand || IsRunningMainCommand() || HasAIModuleRunning() >= 0) return;
    const TailCommand command = *m_TailCommand;
    m_TailCommand.reset();
    command.Apply(*this);
}

bool PlayerAvatar::StartAI(const std::string& name, int index) {
    m_TailCommand.reset();
    return Creature::StartAI(name, index);
}

bool PlayerAvatar::IsCastMovingSkill() const {
    const Command* main = CurrentMainCommand();
    return main && main->isSkill() && HasMoveTween();
}

// ---- his target

void PlayerAvatar::SetPreferredTarget(Creature* creature) {
    _mPreferredTarget = creature ? creature->creaturePtr() : CreaturePtr::emptyptr();
}

Creature* PlayerAvatar::GetPreferredTarget() {
    auto* target = _mPreferredTarget->IsVaild() ? dynamic_cast<Creature*>(_mPreferredTarget->rawObject()) : nullptr;
    const bool isKept = target && !target->IsDead() && target->IsSelectable() &&
                        Distance(GetPosition3D(), target->GetPosition3D()) <= AutoDeselectEnemyRange;
    if (isKept) return target;
    SetPreferredTarget(nullptr);
    return nullptr;
}

void PlayerAvatar::SetCurrentTargetPtr(std::shared_ptr<CreaturePtr> value, bool postMessage) {
    if (!WeakPtrUtils::IsValid(value)) value = CreaturePtr::emptyptr();
    const std::shared_ptr<CreaturePtr> before = CurrentTargetPtr();
    const auto* target = dynamic_cast<const Creature*>(value->rawObject());
    if (value == before || (target && !target->IsSelectable())) return;
    Creature::SetCurrentTargetPtr(value, true);
    const int64_t handle = value->handle();
    if (lastAttackedTargetHandle > 0 && lastAttackedTargetHandle != handle) lastAttackedTargetHandle = 0;
    PlayerAvatarControl::SwapSelectionEffect(*before, *value);
    if (postMessage) PlayerInput::OnSelectTarget(handle);
}

// ---- his walks

bool PlayerAvatar::RunWalkCommand(const Vec3& target, bool isJoyStickMove, int animatorID) {
    const bool walks = Creature::RunWalkCommand(target, isJoyStickMove, animatorID);
    if (!walks)
        PlayerAvatarControl::StopGotoEffect();
    else if (std::exchange(ShowGotoMarker, false))
        PlayerAvatarControl::PlayGotoEffect(target);
    return walks;
}

void PlayerAvatar::StopMoveCommand(bool restoreIdle) {
    PlayerAvatarControl::StopGotoEffect();
    Creature::StopMoveCommand(restoreIdle);
}
void PlayerAvatar::StartMoveTween(const Vec3& target, Ease ease, float moveSpeed, bool isOnGround) {
    PlayerAvatarControl::StopGotoEffect();
    Creature::StartMoveTween(target, ease, moveSpeed, isOnGround);
}
void PlayerAvatar::OnMoveCommandStop(int type, int nextType) {
    PlayerAvatarControl::StopGotoEffect();
    Creature::OnMoveCommandStop(type, nextType);
}
void PlayerAvatar::OnMoveCommandEnd(int type, int endMode) {
    if (endMode == int(eMoveCommandEndMode::WalkCommandEnd) && !PlayerAvatarControl::IsJoyMove())
        RunAnimator(CommandDefines::cIdleAnimationID, false, 1);
    PlayerAvatarControl::StopGotoEffect();
    Creature::OnMoveCommandEnd(type, endMode);
}

// The server knows already where it has put him.
void PlayerAvatar::ResetLocationFromServer(float x, float z) {
    if (Command* walk = RunningMoveCommand())
        if (ICommandSupportMove* move = walk->supportMove()) move->syncPositionWhenStoped = false;
    Creature::ResetLocationFromServer(x, z);
    OnEntityEvent(eEntityEvent::eResetPosition, x, z);
}

bool PlayerAvatar::CheckIfArrivedTeleport() {
    return PlayerAvatarControl::CheckIfArrivedTeleport();
}

bool PlayerAvatar::CommandDead(bool kick, int dispear, int64_t killer) {
    if (PlayerAvatarControl::IsJoyMove()) PlayerAvatarControl::OnJoystickMoveEnd();
    return Creature::CommandDead(kick, dispear, killer);
}

void PlayerAvatar::SetPosHeightOffset(const PoseHeightOffset& heightOffset) {
    Creature::SetPosHeightOffset(heightOffset);
    if (!heightOffset) return;
    PlayerAvatarControl::SetMapCameraDistanceOffset(heightOffset->cameraDistanceOffset);
    PlayerAvatarControl::SetMapCameraDampingThenRestore(heightOffset.get());
}

}  // namespace client
