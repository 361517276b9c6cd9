#include "client/gamestate/input/PCWASD.h"

#include "client/entity/player/PlayerAvatarControl.h"
#include "engine/core/Lists.h"
#include "engine/input/Input.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

void PCWASD::Update() {
    float x = 0, y = 0;
    bool held = false;
    auto key = [&](KeyCode code, float& way, float value) {
        if (!Input::IsHeld(code)) return;
        held = true;
        way = value;  // of two opposite keys, the one checked later wins
    };
    key(KeyCode::W, y, speed);
    key(KeyCode::S, y, -speed);
    key(KeyCode::A, x, -speed);
    key(KeyCode::D, x, speed);
    const EventSystem* events = EventSystem::current();
    const SceneObject* selected = events ? events->selected() : nullptr;
    const bool taken = Input::keysAreTyped() || (selected && Contains(skipName, selected->name()));
    const bool walked = std::exchange(walks_, held && !taken);
    if (walks_)
        PlayerAvatarControl::OnJoystickMove(x, y);
    else if (walked)
        PlayerAvatarControl::OnJoystickMoveEnd();
}

void PCWASD::OnDisable() {
    if (std::exchange(walks_, false)) PlayerAvatarControl::OnJoystickMoveEnd();
}

}  // namespace client
