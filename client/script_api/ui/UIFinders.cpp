#include "client/script_api/ui/UIFinders.h"

#include "client/gui/widgets/CSGUITextOrTMP.h"
#include "engine/core/SceneObject.h"

namespace client {
namespace {

using engine::script::BoundOperation;

struct Finder {
    const char* name;
    const char* kind;
    bool finds = true, gets = true;
};

const Finder finders[] = {
    {"RectTransform", "RectTransform"},
    {"Button", "Button"},
    {"InputField", "InputField"},
    {"TMPInputField", "InputField"},
    {"Image", "Image"},
    {"Slider", "Slider"},
    {"Toggle", "Toggle", true, false},
    {"ToggleGroup", "ToggleGroup", true, false},
    {"CanvasGroup", "CanvasGroup", false, true},
    {"TMP_Text", "TextMeshGraphic", true, false},
    {"CSGUIProgressbar", "CSGUI.CSGUIProgressbar", true, false},
    {"CSUISkillSlot", "CSGUI.CSUISkillSlot", true, false},
    {"CSGUIWidgetBase", "CSGUI.CSGUIWidgetBase", false, true},
    {"CSGUIImage", "CSGUI.CSGUIImage"},
    {"CSGUIWindowBase", "CSGUI.CSGUIWindowBase", false, true},
    {"BaseScrollView", "BaseScrollView", true, false},
    {"WindowLua", "Lua.CSGUIWindowLua", true, false},
    {"EnhancedScrollerLua", "Lua.EnhancedScrollerLua", true, false},
    {"ImageEx", "ImageEx", true, false},
    {"CSGUIFollowTarget", "CSGUI.CSGUIFollowTarget", true, false},
    {"ScratchCardOspreyCompoment", "ScratchCardOspreyCompoment", false, true},
    {"NumberScroll", "NumberScroll", false, true},
    {"RollNumText", "RollNumText", true, false},
    {"Gradient", "GradientMeshEffect"},
    {"CircleRoulette", "CircleRoulette"},
    {"CircleRoulette2023", "CircleRoulette2023"},
    {"FriendChatWindow", "FriendChatWindow", false, true},
    {"DOTweenAnimation", "TweenAnimation", true, false},
    {"DOTweenOneByOne", "DOTweenOneByOne", false, true},
    {"SafeAreaAdapterCompoment", "SafeAreaAdapter", false, true},
};
// These take no path and look only at the object itself, whatever their names say.
const Finder own[] = {
    {"CSGUI_GetSingleItem", "SingleItem"},
    {"FindCSGUIEllipseList", "CSGUI.CSGUIEllipseList"},
};

int Answer(lua_State* state, const BoundOperation& operation, const SceneObject* object) {
    const Finder* finder;
    std::memcpy(&finder, operation.function.data(), sizeof(finder));
    const Type* type = Type::Find(finder->kind);
    engine::script::PushObject(state, object && type ? object->GetComponent(*type) : nullptr);
    return 1;
}

const SceneObject& RootOf(lua_State* state) {
    if (const auto* root = engine::script::GetPointer<SceneObject>(state, 1)) return *root;
    engine::script::ThrowNoObject(state, 1, TypeOf<SceneObject>());
}

int Find(lua_State* state, const BoundOperation& operation) {
    const Transform* child = RootOf(state).transform().Find(engine::script::GetText(state, 2));
    return Answer(state, operation, child ? &child->sceneObject() : nullptr);
}
int Get(lua_State* state, const BoundOperation& operation) {
    return Answer(state, operation, &RootOf(state));
}

void Add(engine::script::ClassBinding& helper, const std::string& name, const Finder& finder, bool hasPath) {
    BoundOperation& operation = helper.operations.emplace_back();
    const Finder* place = &finder;
    operation.name = name;
    std::memcpy(operation.function.data(), &place, sizeof(place));
    operation.run = hasPath ? Find : Get;
    engine::script::AddParameters(operation, {engine::script::ParameterOf<SceneObject&>()});
    if (hasPath) engine::script::AddParameters(operation, {engine::script::ParameterOf<std::string>()});
}

Transform* FindTransform(const SceneObject& root, const std::string& path) {
    return root.transform().Find(path);
}
// Finds the text component at a path. Never returns null: without a text component, the result ignores what is written
// to it.
std::shared_ptr<CSGUITextOrTMP> FindText(const SceneObject& root, const std::string& path) {
    const Transform* child = root.transform().Find(path);
    return CSGUITextOrTMP::Of(child ? &child->sceneObject() : nullptr);
}
std::shared_ptr<CSGUITextOrTMP> GetText(const SceneObject& root) {
    return CSGUITextOrTMP::Of(&root);
}
Component* FindComponent(const SceneObject& root, const std::string& path, const std::string& kind) {
    const Transform* child = root.transform().Find(path);
    const Type* type = Type::Find(kind);
    return child && type ? child->sceneObject().GetComponent(*type) : nullptr;
}

}  // namespace

void AddFinders(engine::script::ClassBinding& helper) {
    for (const Finder& each : finders) {
        if (each.finds) Add(helper, std::string("Find") + each.name, each, true);
        if (each.gets) Add(helper, std::string("Get") + each.name, each, false);
    }
    for (const Finder& each : own) Add(helper, each.name, each, false);
    engine::script::AddMember<SceneObject>(helper, "FindTransform", FindTransform);
    engine::script::AddMember<SceneObject>(helper, "FindComponent", FindComponent);
    engine::script::AddMember<SceneObject>(helper, "FindText", FindText);
    engine::script::AddMember<SceneObject>(helper, "GetText", GetText);
}

}  // namespace client
