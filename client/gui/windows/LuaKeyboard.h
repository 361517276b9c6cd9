// Keys that call functions of the window's script, except while the user is typing:
//
//     "Lua.LuaKeyboard": {"keywordMaps": [{"keyCode": "Escape", "function": "OnClose"}]}
#pragma once

#include "client/gui/windows/CSGUIWindowLua.h"
#include "engine/input/KeyNames.h"

namespace client {

struct KeywordMap {
    KeyCode keyCode{};
    int mode = 0;  // 0: when pressed, 1: while held, 2: when released
    std::string function;
    int intArg = 0;
    bool UseDoString = false;  // `function` is Lua code, not a name
};
BOOST_DESCRIBE_STRUCT(KeywordMap, (), (keyCode, mode, function, intArg, UseDoString))

class LuaKeyboard : public Component {
public:
    std::vector<KeywordMap> keywordMaps;
    std::vector<std::string> skipName;  // keys are ignored while one of these objects is selected

    void Start() override;
    void Dispatch();

    BOOST_DESCRIBE_CLASS(LuaKeyboard, (Component), (keywordMaps, skipName), (), ())

private:
    void Run(const KeywordMap& map);
    Ref<CSGUIWindowLua> m_WindowLua;
};

class LuaKeyboardUpdate : public Component {
public:
    Ref<LuaKeyboard> luaKeyboard;
    void Update() override {
        if (luaKeyboard) luaKeyboard->Dispatch();
    }
    BOOST_DESCRIBE_CLASS(LuaKeyboardUpdate, (Component), (luaKeyboard), (), ())
};

}  // namespace client
