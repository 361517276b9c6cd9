// Applies many changes given in one table. A key contains the operation and the index of the child, the value its
// parameters:
//
//     widget:SetLuaTable {
//         [20000003] = true,                     -- shows child 3
//         [40000002] = {"icon_sword", true},     -- sets the icon of child 2, in its native size
//     [80010001] = "12 coins",               -- sets the own text: 10001 is the widget itself, 10002 its parent
//     }
#include "client/gui/kit/CSGUIWidgetBase.h"
#include "client/ui/controls/ImageEx.h"
#include "client/ui/touch/TouchEvent.h"
#include "engine/lua/ScriptState.h"
#include "engine/lua/ScriptWalk.h"
#include "engine/text/ColorText.h"

namespace client {
namespace {

constexpr int OPCODE_OFFSET = 10000000, SIGN_OFFSET = 10000;

struct Change {
    CSGUIWidgetBase& widget;
    int child;
    lua_State* state;
    int place;

    template <class T>
    T As() const {
        return engine::script::Get<T>(state, place);
    }
    // Returns an array, which must have exactly `length` values.
    ScriptTable Array(int length) const {
        const auto array = As<ScriptTable>();
        if (!array || array.length() != length)
            throw BadArgument(fmt::format("the value for a widget has to be a table of {} values", length));
        return array;
    }
};

// Calls an operation by the name that scripts know.
template <class... A>
void CallOperation(const Change& change, const std::string& name, const A&... arguments) {
    const ScriptFunction operation = ScriptState::current().Function("CSGUI.CSGUIWidgetBase." + name);
    if (!operation) throw NotImplemented("widgets have no operation " + name);
    operation(&change.widget, change.child, arguments...);
}

void SetIcon(const Change& change) {
    const ScriptTable icon = change.Array(2);
    change.widget.SetChildIcon(change.child, icon.Get<std::string>(1), icon.Get<bool>(2), false);
}
void SetSpriteMaterial(const Change& change) {
    const ScriptTable look = change.Array(3);
    change.widget.SetChildSpriteMaterial(change.child, look.Get<int>(1), look.Get<int>(2), look.Get<bool>(3));
}
void SetStyleState(const Change& change) {
    const ScriptTable style = change.Array(4);
    CallOperation(change, "SetChildGraphicStyleState", style.Get<std::string>(1), style.Get<std::string>(2),
                  style.Get<bool>(3), style.Get<bool>(4));
}
void SetRawImage(const Change& change) {
    const ScriptTable image = change.Array(4);
    CallOperation(change, "SetChildRawImage", image.Get<int>(1), image.Get<std::string>(2), image.Get<std::string>(3),
                  image.Get<bool>(4));
}
void SetAnimation(const Change& change) {
    const int animation = change.As<int>();
    if (animation == 0) return CallOperation(change, "StopChildAnimation");
    CallOperation(change, "SetChildAnimationID", animation);
}
template <bool on>
void Switch(const Change& change) {
    Transform* child = change.widget.GetChildTransform(change.child);
    const Type* type = Type::Find(change.As<std::string>());
    if (Component* found = child && type ? child->sceneObject().GetComponent(*type) : nullptr) found->SetEnabled(on);
}

void Apply(int operation, const Change& change) {
    CSGUIWidgetBase& widget = change.widget;
    const int child = change.child;
    switch (operation) {
        case 2:
            return widget.SetChildActive(child, change.As<bool>());
        case 3:
            return CallOperation(change, "SetChildImageExGray", change.As<bool>());
        case 4:
            return SetIcon(change);
        case 6:
            return widget.SetChildIconFillAmount(child, change.As<float>());
        case 7:
            return SetAnimation(change);
        case 8:
            return widget.SetChildText(child, change.As<std::string>());
        case 9:
            return widget.SetChildTextColor(child, ParseColor(change.As<std::string>()).value_or(Color::white));
        case 10:
            return SetStyleState(change);
        case 11:
            return SetSpriteMaterial(change);
        case 14:
            return Switch<false>(change);
        case 15:
            return Switch<true>(change);
        case 20:
            return SetRawImage(change);
        case 21:
            return widget.SetChildToggle(child, change.As<bool>());
        case 22:
            return CallOperation(change, "SetChildAnimationSyncParentScale", change.As<bool>());
        case 40:
            return widget.transform().SetLocalScale(Vec3::one * change.As<float>());
        case 61:  // a Lua table can't hold nil, so false removes the listener
            TouchEvent::Get(widget.sceneObject())->OnClickListen =
                change.As<Variant>() == Variant(false) ? nullptr : change.As<TouchEvent::Listener>();
            return;
        default:
            return;
    }
}

}  // namespace

void CSGUIWidgetBase::SetLuaTable(const ScriptTable& changes) {
    WalkNumbers(changes, [self = Ref<CSGUIWidgetBase>(this)](int key, lua_State* state, int place) {
        if (self) self->ParseLuaTableKeyValue(key, state, place);  // a change may run scripts that destroy the widget
    });
}

void CSGUIWidgetBase::ParseLuaTableKeyValue(int key, lua_State* state, int place) {
    const int number = key % OPCODE_OFFSET;
    const int child = number > SIGN_OFFSET ? SIGN_OFFSET - number : number;
    try {
        if (key > 0) Apply(key / OPCODE_OFFSET, {*this, child, state, place});
    } catch (const engine::script::WrongValue& e) {
        throw BadArgument(fmt::format("{}: {} has to be {}, not {}", name(), key, e.wanted, e.found));
    }
}

}  // namespace client
