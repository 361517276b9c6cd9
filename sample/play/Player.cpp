#include "sample/play/Player.h"

#include "client/gamestate/input/PlayerAvatarControl.h"
#include "client/scene/ground/PhysicsUtil.h"
#include "engine/input/Input.h"

namespace sample {

using client::PlayerAvatarControl;

void Player::WalkTo(float x, float z) {
    PlayerAvatarControl::CallWalkCommand(client::PhysicsUtil::GetTerrainPosition(Vec3{x, 0, z}), true, true);
}

// The arrows; the client itself minds W, A, S and D.
void Player::Update() {
    auto held = [](KeyCode key) { return Input::IsHeld(key) && !Input::typing() ? 1.0f : 0.0f; };
    const Vec2 stick{held(KeyCode::RightArrow) - held(KeyCode::LeftArrow),
                     held(KeyCode::UpArrow) - held(KeyCode::DownArrow)};
    const bool leads = stick != Vec2();
    if (leads && !isLed_) PlayerAvatarControl::OnJoystickMoveStart();
    if (leads) PlayerAvatarControl::OnJoystickMove(stick);
    if (!leads && isLed_) PlayerAvatarControl::OnJoystickMoveEnd();
    isLed_ = leads;
}

}  // namespace sample
