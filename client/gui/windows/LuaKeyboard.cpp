#include "client/gui/windows/LuaKeyboard.h"

#include "engine/core/Lists.h"
#include "engine/input/Input.h"
#include "engine/lua/ScriptState.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

void LuaKeyboard::Start() {
    m_WindowLua = GetComponent<CSGUIWindowLua>();
    sceneObject().AddComponent<LuaKeyboardUpdate>().luaKeyboard = this;
}

static bool Triggers(const KeywordMap& map) {
    if (map.mode == 0) return Input::IsDown(map.keyCode);
    if (map.mode == 1) return Input::IsHeld(map.keyCode);
    return map.mode == 2 && Input::IsUp(map.keyCode);
}

// Calls the script functions of the keys that are pressed, held or released. Does nothing while the user is typing.
void LuaKeyboard::Dispatch() {
    if (Input::keysAreTyped()) return;
    const Ref<LuaKeyboard> self = this;
    for (size_t i = 0; self && i < keywordMaps.size(); ++i) {
        if (!Triggers(keywordMaps[i])) continue;
        const EventSystem* events = EventSystem::current();
        const SceneObject* selected = events ? events->selected() : nullptr;
        if (selected && Contains(skipName, selected->name())) return;
        Run(KeywordMap(keywordMaps[i]));
    }
}

void LuaKeyboard::Run(const KeywordMap& map) {
    if (map.UseDoString)
        ScriptState::current().Run(map.function);
    else if (m_WindowLua)
        m_WindowLua->CallLuaFunction(map.function);
}

}  // namespace client
