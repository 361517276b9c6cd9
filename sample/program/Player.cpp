/*
 * Makes the creature on this object the one that the player controls, and turns the arrow keys
 * into the calls that a joystick on the screen would cause. The client does the walking itself;
 * this code tells it when the stick is grasped, where it points and when it is let go.
 */
#include "sample/program/Player.h"

#include "client/entity/creature/Creature.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "client/gamestate/input/PlayerAvatarControl.h"
#include "client/render/grass/ForceMapRenderer.h"
#include "client/scene/ground/PhysicsUtil.h"
#include "engine/input/Input.h"

namespace sample {

using client::PlayerAvatarControl;

void Player::Start() {
    client::Creature& hero = *GetComponent<client::Creature>();
    PlayerAvatarControl::SetPlayerAvatar(&hero);
    if (client::IMapCamera* camera = client::MapCameraLocator::mapCamera())
        camera->StartFollow(hero.creaturePtr(), true);
    sceneObject().AddComponent<client::ForceDataSource>();  // grass bends where he walks
    if (client::ForceDataTarget::forceDataTarget) client::ForceDataTarget::forceDataTarget->SetTarget(&transform());
}

void Player::WalkTo(float x, float z) {
    PlayerAvatarControl::CallWalkCommand(client::PhysicsUtil::GetTerrainPosition(Vec3{x, 0, z}), true, true);
}

// The arrows; the client itself minds W, A, S and D.
void Player::Update() {
    auto held = [](KeyCode key) { return Input::IsHeld(key) ? 1.0f : 0.0f; };
    // Opposite keys cancel out: right and left together give 0, which counts as letting go. Right
    // and up give (1, 1).
    const Vec2 stick{held(KeyCode::RightArrow) - held(KeyCode::LeftArrow),
                     held(KeyCode::UpArrow) - held(KeyCode::DownArrow)};
    const bool leads = stick != Vec2();
    // isLed_ still holds the state of the previous frame here, so the start is sent once before
    // the first move and the end once after the last. It may be updated only after both
    // comparisons.
    if (leads && !isLed_) PlayerAvatarControl::OnJoystickMoveStart();
    if (leads) PlayerAvatarControl::OnJoystickMove(stick);
    if (!leads && isLed_) PlayerAvatarControl::OnJoystickMoveEnd();
    isLed_ = leads;
}

}  // namespace sample
