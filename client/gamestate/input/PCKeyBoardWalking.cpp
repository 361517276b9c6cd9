// Moves the local player by the bound keys, except while the user types.
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/gamestate/input/PCKeyBoard.h"
#include "engine/core/Lists.h"
#include "engine/input/Input.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

std::function<void(float x, float y)> PCKeyBoardPCZuJian_CMD_Move::onJoystickMove = [](float x, float y) {
    PlayerAvatarControl::OnJoystickMove(x, y);
};
std::function<void()> PCKeyBoardPCZuJian_CMD_Move::onJoystickMoveEnd = [] { PlayerAvatarControl::OnJoystickMoveEnd(); };

int PCKeyBoardPCZuJian_CMD_Move::WayOf(int keycode) {
    static constexpr std::array<std::string_view, Count> names{"goforward", "goback", "goleft", "goright"};
    const PCKeyBoard::Model* binding = PCKeyBoard::KeyCodeMap().Find(keycode);
    return binding ? IndexOf(names, binding->key) : -1;
}

void PCKeyBoardPCZuJian_CMD_Move::Register() {
    PlinthFunctions["PlayerMovePress"] = [this](int keycode) { PlayerMovePress(keycode); };
    PlinthFunctions["PlayerMoveDown"] = [this](int keycode) { PlayerMoveDown(keycode); };
    PlinthFunctions["PlayerMoveUp"] = [this](int keycode) { PlayerMoveUp(keycode); };
}

PCKeyBoardPCZuJian_CMD_Move::~PCKeyBoardPCZuJian_CMD_Move() {
    for (const char* name : {"PlayerMovePress", "PlayerMoveDown", "PlayerMoveUp"}) PlinthFunctions.erase(name);
}

void PCKeyBoardPCZuJian_CMD_Move::PlayerMovePress(int keycode) {
    if (int way = WayOf(keycode); way >= 0) has_[size_t(way)] = true;
}

void PCKeyBoardPCZuJian_CMD_Move::PlayerMoveDown(int keycode) {
    if (int way = WayOf(keycode); way >= 0) down_[size_t(way)] = keycode;
    isKeyDowning = true;
}

void PCKeyBoardPCZuJian_CMD_Move::PlayerMoveUp(int keycode) {
    // Searched by key code, since the key may be bound to another action by now.
    std::ranges::replace(down_, keycode, 0);
    if (std::ranges::any_of(down_, std::identity())) return;
    isKeyDowning = false;
    onJoystickMoveEnd();
}

void PCKeyBoardPCZuJian_CMD_Move::OnUpdate() {
    const std::array<bool, Count> has = std::exchange(has_, {});
    if (!isKeyDowning) return;
    auto along = [&](Way plus, Way minus) { return speed * (float(has[plus]) - float(has[minus])); };
    onJoystickMove(along(Right, Left), along(Forward, Back));
}

}  // namespace client
