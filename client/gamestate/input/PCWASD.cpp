#include "client/gamestate/input/PCWASD.h"

#include "client/entity/player/PlayerAvatarControl.h"
#include "engine/core/Lists.h"
#include "engine/input/Input.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

void PCWASD::Update() {
    float x = 0, y = 0;
    bool held = false, released = false;
    auto key = [&](KeyCode code, float& way, float value) {
        released |= Input::IsUp(code);
        if (!Input::IsHeld(code)) return;
        held = true;
        way = value;  // of two opposite keys the later counts
    };
    key(KeyCode::W, y, speed);
    key(KeyCode::S, y, -speed);
    key(KeyCode::A, x, -speed);
    key(KeyCode::D, x, speed);
    if (!held && released) PlayerAvatarControl::OnJoystickMoveEnd();
    const EventSystem* events = EventSystem::current();
    const SceneObject* selected = events ? events->selected() : nullptr;
    const bool writes = selected && (selected->GetComponent<InputField>() || Contains(skipName, selected->name()));
    if (held && !writes) PlayerAvatarControl::OnJoystickMove(x, y);
}

}  // namespace client
