#include "client/gamestate/input/DefaultKeys.h"

#include "client/gamestate/input/PCKeyBoard.h"
#include "engine/input/InputEvent.h"

namespace client {

std::string DefaultKeys() {
    // On French keyboards, Z and Q lie where W and A lie on others.
    const bool isFrench = KeyAtPlaceOf(KeyCode::Q) == KeyCode::A;
    const std::tuple<const char*, char, const char*> ways[] = {{"goforward", isFrench ? 'z' : 'w', "前进"},
                                                               {"goback", 's', "后退"},
                                                               {"goleft", isFrench ? 'q' : 'a', "左移"},
                                                               {"goright", 'd', "右移"}};
    PCKeyBoard::Models keys;
    for (auto [action, key, label] : ways) {
        PCKeyBoard::Model model{.key = action, .keycode = key, .showName = label};
        model.keyDownFuncType = model.keyUpFuncType = model.keyPressFuncType = PCKeyBoard::FunctionType::PlinthFunc;
        model.keyDownFunc = "PlayerMoveDown";
        model.keyUpFunc = "PlayerMoveUp";
        model.keyPressFunc = "PlayerMovePress";
        keys.push_back(model);
    }
    // Bindings to Lua functions. Each does nothing as long as the scripts don't define its function.
    auto script = [&](std::string action, int key, std::string label, const char* function, std::string down,
                      std::string up = {}) {
        PCKeyBoard::Model model{.key = std::move(action), .keycode = key, .showName = std::move(label)};
        const auto call = [&](const std::string& argument) {
            return fmt::format("if {0} then {0}({1}) end", function, argument);
        };
        model.keyDownFuncType = PCKeyBoard::FunctionType::LuaFunc;
        model.keyDownFunc = call(down);
        if (!up.empty()) {
            model.keyUpFuncType = PCKeyBoard::FunctionType::LuaFunc;
            model.keyUpFunc = call(up);
        }
        keys.push_back(model);
    };
    script("attack", int(KeyCode::Space), "攻击", "HoldAttack", "true", "false");
    script("autoplay", int(KeyCode::Tab), "自动战斗", "ToggleAutoPlay", "");
    script("map", 'm', "地图", "ToggleMap", "");
    script("hero", 'c', "角色", "ToggleHero", "");
    script("settings", 'o', "设置", "ToggleSettings", "");
    for (int i = 1; i <= 4; ++i)
        script(fmt::format("skill{}", i), '0' + i, fmt::format("技能 {}", i), "UseSkill", std::to_string(i));
    return PCKeyBoard::WriteModels(keys);
}

}  // namespace client
