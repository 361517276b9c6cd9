// Turns taps, held touches and joystick movements into walks.
#include "client/entity/ai/AIDefines.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/modules/NavModule.h"
#include "client/entity/player/InputMoveCondition.h"
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/entity/player/PlayerInput.h"
#include "client/entity/player/TapOnMap.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "client/frame/contracts/PlayerNotices.h"
#include "client/render/quality/GameConfigAsset.h"
#include "client/scene/paths/AvoidObstacleHelper.h"
#include "client/tables/Language.h"
#include "engine/core/Time.h"
#include "engine/input/TapDistance.h"
#include "engine/math/Scalar.h"

namespace client {
namespace {

// The state of a walk in a direction, steered by the joystick or a held touch.
struct Steering {
    bool IsJoyMove = false;         // the joystick has moved since it was pressed
    bool IsWalkToAngleSet = false;  // a walk is under way
    Vec3 CurrentJoystickMoveDir;    // requested direction
    Vec3 PlayerMoveDir;             // actual direction, for example along a wall
    float AvoidByJoyStickTimePass = 0;
} steering;
double touchDownTime = 0;  // unscaled time
double lastNotifyTime = -1e9;

PlayerAvatar* Living() {
    PlayerAvatar* player = PlayerAvatar::Instance();
    return player && !player->IsDead() ? player : nullptr;
}

Vec3 OnGround(const Vec3& way) {
    return Vec3{way.x, 0, way.z}.normalized();
}

// Returns true if the finger has moved, which turns the camera.
bool IsDrag(const Vec2& now) {
    return PlayerInput::isMobileOperate() && Distance(PlayerAvatarControl::FingerStartPoint, now) > TapDistance();
}

void TellThatHeCantWalk() {
    if (Time::exactTime() <= lastNotifyTime + PlayerAvatarControl::CantWalkNotifyCD) return;
    lastNotifyTime = Time::exactTime();
    if (std::string text = Language::Get("cant_walk").value_or(""); !text.empty())
        PlayerNotices::SendPlayerNotify(text);
}

// Finds how far the player can walk in a direction, avoiding obstacles.
AvoidResult GoalAlong(const PlayerAvatar& player, const Vec3& direction, Vec3& goal, Vec3& way) {
    float distance;
    const AvoidResult result =
        AvoidObstacleHelper(player.transform()).AvoidObstacleOnDirection(direction, goal, distance);
    way = OnGround(goal - player.GetPosition3D());
    return result;
}

bool WalkByJoyStick(PlayerAvatar& player, const Vec3& direction) {
    const GameConfigAsset& config = GameConfigAsset::globalConfig();
    Vec3 goal, way;
    const AvoidResult result = GoalAlong(player, direction, goal, way);
    if (result == AvoidResult::eStop) {  // the player may stand outside the walkable area
        player.navModule()->RelocationWhenCurrentPosNotMovable();
        return false;
    }
    if (result == AvoidResult::eRedirect && Angle(direction, way) > float(config.redirectMaxAngle)) return false;
    steering.CurrentJoystickMoveDir = direction;
    steering.PlayerMoveDir = way;
    steering.IsWalkToAngleSet = true;
    steering.AvoidByJoyStickTimePass = 0;
    player.ShowDirectionArrow(true);
    PlayerAvatarControl::StopGotoEffect();
    return PlayerAvatarControl::CallWalkCommand(goal, false, false);
}

// Called while the requested direction stays the same. Checks at intervals whether an obstacle requires another way.
bool AvoidObstacleByJoyStick(PlayerAvatar& player) {
    const GameConfigAsset& config = GameConfigAsset::globalConfig();
    if (!Time::IsDue(steering.AvoidByJoyStickTimePass, config.avoidByJoyStickInterval)) return false;
    Vec3 goal, way;
    const AvoidResult result = GoalAlong(player, steering.PlayerMoveDir, goal, way);
    if (result == AvoidResult::eStop) return false;
    const float off = Angle(way, steering.CurrentJoystickMoveDir);
    if (result == AvoidResult::eOK) {
        if (off > float(config.walkableMinAngleDiff)) steering.IsWalkToAngleSet = false;
        return false;
    }
    if (off > float(config.redirectMaxAngle) || Angle(way, steering.PlayerMoveDir) < float(config.avoidWalkAngleDiff))
        return false;
    steering.PlayerMoveDir = way;
    player.ShowDirectionArrow(true);
    if (PlayerAvatarControl::CallWalkCommand(goal, false, false)) return true;
    PlayerAvatarControl::StopGotoEffect();
    return false;
}

void WalkbyNormal(PlayerAvatar& player, const Vec3& direction) {
    InputMoveCondition& condition = InputMoveCondition::Instance();
    float angle;
    const bool isNewWay = condition.CanWalkable(direction, angle);
    const bool walks =
        !isNewWay && steering.IsWalkToAngleSet ? AvoidObstacleByJoyStick(player) : WalkByJoyStick(player, direction);
    if (!walks) condition.OnFailedToWalk();
}

// Converts the joystick's direction, which is relative to the camera's view, to a direction on the ground in world
// space. Returns zero if the camera looks straight down.
Vec3 SeenDirection(const Vec2& stick) {
    const Camera* eye = MapCameraLocator::mainMapCamera();
    const Vec3 forward = eye ? OnGround(eye->transform().forward()) : Vec3::forward;
    return Quat::Euler(0, std::atan2(stick.x, stick.y) * kRadToDeg, 0) * forward;
}

void Stand(PlayerAvatar& player) {
    steering.IsWalkToAngleSet = false;
    player.ShowDirectionArrow(false);
    if (!player.IsCastMovingSkill()) player.StopMove(true, true);
}

}  // namespace

void PlayerAvatarControl::ForgetSteering() {
    steering = {};
}
void PlayerAvatarControl::ResetWalkToAngleSet() {
    steering.IsWalkToAngleSet = false;
}
bool PlayerAvatarControl::IsJoyMove() {
    return steering.IsJoyMove;
}

// ---- touches

void PlayerAvatarControl::OnTouchStart() {
    if (!HasPlayer()) return;
    touchDownTime = Time::exactUnscaledTime();
    steering.IsWalkToAngleSet = false;
}

// On mobile devices, holding a finger on the player only stops the player. On a desktop, a short press counts as a tap
// and a longer one steers the player.
void PlayerAvatarControl::OnTouchDown(const Vec3& point, SceneObject* object, const TouchFilter& filter, bool mayWalk) {
    PlayerAvatar* player = Living();
    if (!player || IsDrag(FingerDownPoint)) return;
    if (PlayerInput::isCanOperate() && player->Distance2D(point) < TouchDownDragDistance) {
        if (player->IsMoving()) player->StopMove(true, true);
        return;
    }
    if (PlayerInput::isMobileOperate()) return;
    if (Time::exactUnscaledTime() - touchDownTime < TouchSwitchToJoyStickInterval)
        Tap(*player, point, object, filter, mayWalk);
    else if (mayWalk)
        WalkbyNormal(*player, OnGround(point - player->GetPosition3D()));
}

void PlayerAvatarControl::OnTouchUp(const Vec3& point, SceneObject* object, const TouchFilter& filter, bool mayWalk) {
    PlayerAvatar* player = Living();
    if (player && !IsDrag(FingerUpPoint) && !steering.IsJoyMove) Tap(*player, point, object, filter, mayWalk);
}

void PlayerAvatarControl::OnTouchLost() {
    PlayerAvatar* player = Living();
    if (player && steering.IsWalkToAngleSet && !steering.IsJoyMove) Stand(*player);
}

// ---- joystick

void PlayerAvatarControl::OnJoystickMoveStart() {
    InputMoveCondition::Instance().OnJoystickMoveStart();
    steering.IsWalkToAngleSet = false;
    const Ref<PlayerAvatar> player = Living();
    if (player) player->OnEntityEvent(eEntityEvent::eJoystickMove);
    if (player && !player->IsRunningMainCommand()) player->ShowDirectionArrow(true);
}

// A centred joystick or two opposite keys report a zero vector, which stops the player.
void PlayerAvatarControl::OnJoystickMove(const Vec2& stick) {
    PlayerAvatar* player = Living();
    if (!player) return;
    if (!(stick.sqrLength() > 1e-10f)) {
        if (std::exchange(steering.IsJoyMove, false)) Stand(*player);
        return;
    }
    steering.IsJoyMove = true;
    if (player->CanRunWalkCommand() == eWalkCommandResult::eOK) WalkbyNormal(*player, SeenDirection(stick));
}

void PlayerAvatarControl::OnJoystickMoveEnd() {
    InputMoveCondition::Instance().OnJoystickMoveEnd();
    const Ref<PlayerAvatar> player = Living();
    const bool hasMoved = std::exchange(steering.IsJoyMove, false);
    if (player && !hasMoved) player->OnEntityEvent(eEntityEvent::eJoystickMove);
    if (player) Stand(*player);
}

// ---- walks

bool PlayerAvatarControl::CallWalkCommand(const Vec3& target, bool showGotoMarker, bool addTail) {
    const Ref<PlayerAvatar> player = Living();
    if (!player) return false;
    if (!player->CanWalk()) {
        TellThatHeCantWalk();
        return false;
    }
    LetGoByTap();
    if (player) player->OnEntityEvent(steering.IsJoyMove ? eEntityEvent::eJoystickMove : eEntityEvent::eTouchMove);
    if (!player) return false;  // a script has removed the player
    player->ShowGotoMarker = showGotoMarker;
    const eWalkCommandResult result = player->CommandWalk(target, steering.IsJoyMove, CommandDefines::cWalkAnimationID);
    if (result == eWalkCommandResult::eBlockBySkill && addTail) {
        // replaces an attack that waits for the end of the same cast, unless the attack button is held
        if (!player->mAIUseAttackOnly && player->CurrentAIState() == AIDefines::state_start) player->StopAIModule();
        player->SetTailCommand(TailCommand(eCommandType::eWalkCommand, target));
        return true;
    }
    return result == eWalkCommandResult::eArrived || result == eWalkCommandResult::eOK;
}

}  // namespace client
