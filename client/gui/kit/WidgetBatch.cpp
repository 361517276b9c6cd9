// Many changes in one table. A key holds the operation and the child, a value what it needs:
//
//     widget:SetLuaTable {
//         [20000003] = true,                     -- shows child 3
//         [40000002] = {"icon_sword", true},     -- its icon, as large as it is
//         [80010001] = "12 coins",               -- the widget's own text: -1 and -2 are 10001 and 10002
//     }
#include "client/gui/kit/CSGUIWidgetBase.h"
#include "engine/lua/ScriptState.h"
#include "engine/text/ColorText.h"

namespace client {
namespace {

constexpr int OPCODE_OFFSET = 10000000, SIGN_OFFSET = 10000;
constexpr int ownScale = 40;

enum Operation {
    Active = 2,
    Icon = 4,
    FillAmount = 6,
    TextOf = 8,
    TextColor = 9,
    SpriteMaterial = 11,
    SwitchOff = 14,
    SwitchOn = 15,
    ToggleOf = 21,
};

int ChildOf(int key) {
    const int number = key % OPCODE_OFFSET;
    return number > SIGN_OFFSET ? SIGN_OFFSET - number : number;
}

// Which keys a table holds, whatever their order.
ScriptFunction KeysOf() {
    ScriptState& scripts = ScriptState::current();
    if (!scripts.Function("table.keys"))
        scripts.Run(
            "function table.keys(t) local keys = {} for key in pairs(t) do keys[#keys + 1] = key end return keys end");
    return scripts.Function("table.keys");
}

void Switch(Transform* child, const std::string& component, bool on) {
    const Type* type = child ? Type::Find(component) : nullptr;
    if (Component* found = type ? child->sceneObject().GetComponent(*type) : nullptr) found->SetEnabled(on);
}

}  // namespace

// In the table's own order.
void CSGUIWidgetBase::SetLuaTable(const ScriptTable& changes) {
    for (const int key : KeysOf().Call<std::vector<int>>(changes)) ParseLuaTableKeyValue(key, changes);
}

void CSGUIWidgetBase::ParseLuaTableKeyValue(int key, const ScriptTable& changes) {
    const int child = ChildOf(key);
    auto part = [&](int place) { return changes.Get<ScriptTable>(key).Get<int>(place); };
    switch (key / OPCODE_OFFSET) {
        case Active:
            return SetChildActive(child, changes.Get<bool>(key));
        case Icon: {
            const auto icon = changes.Get<ScriptTable>(key);
            return SetChildIcon(child, icon.Get<std::string>(1), icon.Get<bool>(2), false);
        }
        case FillAmount:
            return SetChildIconFillAmount(child, changes.Get<float>(key));
        case TextOf:
            return SetChildText(child, changes.Get<std::string>(key));
        case TextColor:
            return SetChildTextColor(child, ParseColor(changes.Get<std::string>(key)).value_or(Color::white));
        case SpriteMaterial:
            return SetChildSpriteMaterial(child, part(1), part(2), changes.Get<ScriptTable>(key).Get<bool>(3));
        case SwitchOff:
        case SwitchOn:
            return Switch(GetChildTransform(child), changes.Get<std::string>(key), key / OPCODE_OFFSET == SwitchOn);
        case ToggleOf:
            return SetChildToggle(child, changes.Get<bool>(key));
        case ownScale:
            return transform().SetLocalScale(Vec3::one * changes.Get<float>(key));
        default:
            return;
    }
}

}  // namespace client
