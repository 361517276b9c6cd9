#include "client/gamestate/input/PCKeyBoard.h"

#include "client/script/LuaManager.h"
#include "engine/core/Attempt.h"
#include "engine/core/Lists.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/json/Records.h"
#include "engine/text/Text.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/events/EventSystem.h"

namespace client {
namespace {

struct KeyNameMapperModel {
    std::string code, name;
};
BOOST_DESCRIBE_STRUCT(KeyNameMapperModel, (), (code, name))

}  // namespace

std::string PCKeyBoard::GetCodeName(int keycode) {
    auto found = KeyNameMapperDic.find(keycode);
    return found == KeyNameMapperDic.end() ? KeyName(KeyCode(keycode)) : found->second;
}

// ---- set-up

std::function<void(const std::string& chunk)> PCKeyBoard_PCZuJian::runLua = [](const std::string& chunk) {
    const LuaManager* host = LuaManager::Singleton();
    if (host && host->IsLuaStateReady()) ScriptState::current().Run(chunk, "key");
};

void PCKeyBoard_PCZuJian::Awake() {
    for (const char* older : {"PCWASD", "LuaKeyboard"})
        for (auto& component : std::vector<Ref<Component>>(OthersNamed(older)))
            if (component) DestroyImmediate(*component);
}

// ---- which component receives the keys

static std::vector<Ref<PCKeyBoard_PCZuJian>>& KeyBoards() {
    static std::vector<Ref<PCKeyBoard_PCZuJian>> all;  // enabled components, the newest last
    return all;
}
// The frame in which another component began to receive the keys. Keys are ignored in this frame, because the key press
// that caused the change must not also trigger a key binding of that component.
static int changedInFrame = -1;

void PCKeyBoard_PCZuJian::OnEnable() {
    // A component without a table of its own receives keys only if no other is enabled.
    KeyBoards().insert(defaultConfigJson ? KeyBoards().end() : KeyBoards().begin(), this);
    if (KeyBoards().back() == this) TakeKeys();
}
void PCKeyBoard_PCZuJian::OnDisable() {
    LetGo();
    const bool hadKeys = KeyBoards().back() == this;
    std::erase(KeyBoards(), Ref<PCKeyBoard_PCZuJian>(this));
    if (hadKeys && !KeyBoards().empty()) KeyBoards().back()->TakeKeys();
}

void PCKeyBoard_PCZuJian::TakeKeys() const {
    changedInFrame = Time::frameCount();
    PCKeyBoard::SetDefaultConfigJson(defaultConfigJson ? std::string(defaultConfigJson->text()) : "");
    PCKeyBoard::KeyNameMapperDic.clear();
    if (KeyNameMapper)
        for (const auto& entry : ReadJson<std::vector<KeyNameMapperModel>>(KeyNameMapper->text(), "key names"))
            if (KeyCode code = FindKey(entry.code); code != KeyCode::None)
                PCKeyBoard::KeyNameMapperDic[int(code)] = entry.name;
    PCKeyBoard::GenCustomSettingModel();
    PCKeyBoard::RefreshKeyCodeMap();
}

// ---- running what the keys are bound to

std::vector<Ref<Component>> PCKeyBoard_PCZuJian::OthersNamed(std::string_view type) const {
    std::vector<Ref<Component>> found;
    for (auto& component : sceneObject().components())
        if (component->type().shortName == type) found.push_back(component.get());
    return found;
}

void PCKeyBoard_PCZuJian::Execute(PCKeyBoard::FunctionType type, const std::string& str, int keycode) {
    if (Trim(str).empty()) return;
    Attempt("a key", [&] {  // an error in one binding doesn't affect the other keys of this frame
        if (type == PCKeyBoard::FunctionType::LuaFunc) runLua(str);
        if (type != PCKeyBoard::FunctionType::PlinthFunc) return;
        auto found = IPCKeyBoard_PCZuJian_CMD::PlinthFunctions.find(str);
        if (found != IPCKeyBoard_PCZuJian_CMD::PlinthFunctions.end()) found->second(keycode);
    });
}

void PCKeyBoard_PCZuJian::LetGo(int keycode) {
    if (const auto held = held_.extract(keycode))
        Execute(held.mapped().keyUpFuncType, held.mapped().keyUpFunc, keycode);
}
void PCKeyBoard_PCZuJian::LetGo() {
    while (!held_.empty()) LetGo(held_.begin()->first);
}

void PCKeyBoard_PCZuJian::Update() {
    if (KeyBoards().back() != this || changedInFrame == Time::frameCount() || KeysAreTaken()) return LetGo();
    for (auto& [code, binding] : PCKeyBoard::KeyCodeMap()) Poll(code, binding);
    // Releases the keys that are up although `Poll` hasn't released them: they aren't in the key table any more, or
    // went up and down more than once since the last frame.
    for (auto held = held_.begin(); held != held_.end();) {
        const int code = held->first;
        if (!Input::IsHeld(KeyCode(code))) LetGo(code);
        held = held_.upper_bound(code);
    }
    // A key may be bound to a function that a command of another keyboard component has registered, so the commands of
    // all these components are updated.
    for (const Ref<PCKeyBoard_PCZuJian>& board : std::vector(KeyBoards()))
        for (size_t i = 0; board && i < board->Cmds.size(); ++i) std::shared_ptr(board->Cmds[i])->OnUpdate();
}

// Runs the functions bound to a key. Within one slow frame it may be released and pressed again, or pressed and
// released.
void PCKeyBoard_PCZuJian::Poll(int keycode, const PCKeyBoard::Model& binding) {
    const auto key = KeyCode(keycode);
    const bool isUp = Input::IsUp(key), isDown = Input::IsDown(key), wasHeld = held_.contains(keycode);
    const bool isPressed = Input::IsHeld(key) && !Trim(binding.keyPressFunc).empty();
    if (isUp && wasHeld) LetGo(keycode);
    if (isDown || isPressed) held_.try_emplace(keycode, binding);
    if (isPressed) Execute(binding.keyPressFuncType, binding.keyPressFunc, keycode);
    if (isDown) Execute(binding.keyDownFuncType, binding.keyDownFunc, keycode);
    if (isUp && !wasHeld) LetGo(keycode);
}

bool PCKeyBoard_PCZuJian::KeysAreTaken() const {
    if (Input::keysAreTyped()) return true;
    EventSystem* events = EventSystem::current();
    SceneObject* selected = events ? events->selected() : nullptr;
    if (!selected) return false;
    if (Contains(skipGameObjectName, selected->name())) return true;
    // Input fields are left out: they need the keys only while the user types, which was checked above.
    return std::any_of(selected->components().begin(), selected->components().end(), [this](auto& each) {
        return !dynamic_cast<InputField*>(each.get()) && Contains(skipCompomentName, each->type().shortName);
    });
}

}  // namespace client
