// How keys lead the hero: W, A, S and D, or those that the player chose. While somebody types they don't.
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/gamestate/input/PCKeyBoard.h"
#include "client/gamestate/input/PCWASD.h"
#include "engine/core/Lists.h"
#include "engine/input/Input.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

void PCWASD::Update() {
    float x = 0, y = 0;
    bool held = false;
    auto key = [&](KeyCode code, float& way, float value) {
        if (!Input::IsHeld(code)) return;
        held = true;
        way = value;  // of two opposite keys the later counts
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

// ---- chosen keys

bool PCKeyBoard_PCZuJian::KeysAreTaken() const {
    if (Input::keysAreTyped()) return true;
    EventSystem* events = EventSystem::current();
    SceneObject* selected = events ? events->selected() : nullptr;
    if (!selected) return false;
    if (Contains(skipGameObjectName, selected->name())) return true;
    // A field in which nobody writes needs none.
    return std::any_of(selected->components().begin(), selected->components().end(), [this](auto& each) {
        return !dynamic_cast<InputField*>(each.get()) && Contains(skipCompomentName, each->type().shortName);
    });
}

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
    if (int way = WayOf(keycode); way >= 0) down_[size_t(way)] = true;
    isKeyDowning = true;
}

void PCKeyBoardPCZuJian_CMD_Move::PlayerMoveUp(int keycode) {
    if (int way = WayOf(keycode); way >= 0) down_[size_t(way)] = false;
    if (Contains(down_, true)) return;
    isKeyDowning = false;
    onJoystickMoveEnd();
}

void PCKeyBoardPCZuJian_CMD_Move::OnUpdate() {
    const std::array<bool, Count> has = std::exchange(has_, {});
    if (!isKeyDowning) return;
    auto along = [&](Way plus, Way minus) { return speed * (float(has[plus]) - float(has[minus])); };
    onJoystickMove(along(Right, Left), along(Forward, Back));
}

// Nobody will tell when they are let go.
void PCKeyBoardPCZuJian_CMD_Move::OnKeysTaken() {
    down_ = {};
    if (std::exchange(isKeyDowning, false)) onJoystickMoveEnd();
}

}  // namespace client
