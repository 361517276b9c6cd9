#include "client/gui/kit/WidgetOperations.h"

#include "client/common/components/LifetimeComponents.h"
#include "client/gui/kit/ChildOperations.h"
#include "client/gui/style/UIGraphicStyleStateBriskBehaviour.h"
#include "client/gui/widgets/CSGUIProgressbar.h"
#include "client/gui/widgets/RollNumText.h"
#include "client/gui/widgets/TextComponentCache.h"
#include "client/gui/windows/CSGUIWindowLua.h"
#include "client/ui/controls/ImageEx.h"
#include "client/ui/touch/TouchEvent.h"
#include "engine/animation/Animator.h"
#include "engine/core/Errors.h"
#include "engine/text/ColorText.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/layout/LayoutElement.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "engine/ui/text/TextMeshGraphic.h"

namespace client {
namespace {

using Indices = std::vector<int>;

void AddPlaces(ChildOperations& widget) {
    widget.Add(
        "SetChildLocalPosX",
        +[](Transform& child, int x) { child.SetLocalPosition({float(x), child.localPosition().y, 0}); });
    widget.Add(
        "SetChildLocalPosY",
        +[](Transform& child, int y) { child.SetLocalPosition({child.localPosition().x, float(y), 0}); });
    widget.Add(
        "SetChildAnchoredPosX",
        +[](RectTransform& child, int x) { child.SetAnchoredPosition({float(x), child.anchoredPosition().y}); });
    widget.Add(
        "SetChildAnchoredPosY",
        +[](RectTransform& child, int y) { child.SetAnchoredPosition({child.anchoredPosition().x, float(y)}); });
    widget.Add("SetChildScale", &Transform::SetLocalScale);
    widget.Add("GetChildLocalPos", +[](Transform& child) { return child.localPosition(); });
    // Changes the order of children. Takes pairs: a child's index and its new sibling index.
    widget.AddPlain(
        "SetChildSiblingIndexArray", +[](CSGUIWidgetBase& self, const Indices& pairs) {
            for (size_t i = 0; i + 1 < pairs.size(); i += 2) self.SetChildSiblingIndex(pairs[i], pairs[i + 1]);
        });
    widget.Add(
        "SwitchChildParent", +[](Transform& child, Transform* parent, bool staysInPlace) {
            child.SetParent(parent, staysInPlace ? Placement::World : Placement::Local);
        });
    widget.Add(
        "SetChildCanvasSortingLayerByName",
        +[](Canvas& canvas, const std::string& layer) { canvas.SetSortingLayerName(layer); });
    widget.AddOptional(
        "SetChildLayoutElementWidth", +[](LayoutElement& element, float width) {
            element.preferredWidth = width;
            element.Changed();
        });
    widget.AddOptional(
        "SetChildLayoutElementHeight", +[](LayoutElement& element, float height) {
            element.preferredHeight = height;
            element.Changed();
        });
    widget.AddOptional(
        "SetChildLayoutGroupSpacing", +[](LineLayoutGroup& group, float spacing) {
            group.spacing = spacing;
            group.Changed();
        });
}

// Applies a style state. A graphic without styles first gets the default group of that name, or the first one.
void SetChildStyleState(Transform& child, const std::string& state, const std::string& groupName, bool reset,
                        bool animated) {
    auto* style = child.GetComponent<UIGraphicStyleStateBriskBehaviour>();
    if (!style) {
        style = &child.sceneObject().AddComponent<UIGraphicStyleStateBriskBehaviour>();
        const auto& groups = UIGraphicStyleStateGroup::defaults;
        auto found = std::find_if(groups.begin(), groups.end(), [&](const auto& group) {
            return group && (groupName.empty() || group->name() == groupName);
        });
        if (found == groups.end()) return LogError("Unable to find state group {}", groupName);
        style->group = *found;
        style->aquireSpriteMaterialGroupFromWindows = (*found)->aquireSpriteMaterialGroupFromWindows;
    }
    style->Apply(state, reset, animated);
}

void AddPictures(ChildOperations& widget) {
    widget.AddOptional("SetChildGraphicStyleState", SetChildStyleState);
    widget.Add("SetChildImageExGray", &ImageEx::SetGray);
    widget.Add("SetChildMaterialArg", &ImageEx::SetMaterialArg);
    // Applies a named entry of a set of sprite materials to the child's image. `id` 0 selects the widget's own set, any
    // other id a set of its group.
    widget.AddPlain(
        "SetChildSpriteMaterialByName",
        +[](CSGUIWidgetBase& self, int index, int id, const std::string& name, bool native) {
            if (id == 0) return self.SetChildSpriteMaterialByName(index, name, native);
            UIImage& image = ChildOperations::Needed<UIImage>(self, index);
            if (self.m_CSGUISpriteMaterialGroup) self.m_CSGUISpriteMaterialGroup->Apply(id, name, image);
            if (native) image.SetNativeSize();
        });
    widget.AddPlain(
        "SetChildSpriteMaterialGroup",
        +[](CSGUIWidgetBase& self, int index, const std::string& id, const std::string& sprite, bool native) {
            UIImage& image = ChildOperations::Needed<UIImage>(self, index);
            if (self.m_CSGUISpriteMaterialGroup) self.m_CSGUISpriteMaterialGroup->Apply(id, sprite, image);
            if (native) image.SetNativeSize();
        });
    widget.AddPlain(
        "SetChildTextMaterialGroup",
        +[](CSGUIWidgetBase& self, int index, const std::string& id, const std::string& look) {
            auto* text = dynamic_cast<Graphic*>(self.GetChildAnyText(index));
            if (text && self.m_CSGUISpriteMaterialGroup) self.m_CSGUISpriteMaterialGroup->Apply(id, look, *text);
        });
}

void AddTexts(ChildOperations& widget) {
    widget.Add("SetChildRollNumText", +[](RollNumText& number, int64_t value) { number.SetValue(value, true); });
    widget.AddPlain(
        "SetChildProText", +[](CSGUIWidgetBase& self, int index, const std::string& text) {
            AnyText* found = self.GetChildAnyText(index);
            const Transform* child = self.GetChildTransform(index);
            // GetChildAnyText prefers plain texts, but this operation is for text meshes
            if (child && !dynamic_cast<TextMeshGraphic*>(found))
                found = child->sceneObject().GetComponentInChildren<TextMeshGraphic>(true);
            if (found) found->SetText(text);
        });
    widget.Add(
        "SetChildTMPGradient", +[](TextMeshGraphic& text, const std::string& leftTop, const std::string& rightTop,
                                   const std::string& leftBottom, const std::string& rightBottom) {
            auto color = [](const std::string& code) { return ParseColor(code).value_or(Color::clear); };
            text.SetCornerColors(std::array{color(leftTop), color(rightTop), color(leftBottom), color(rightBottom)});
        });
    widget.AddOptional(
        "SetChildTMPOutlineColor", +[](TextMeshGraphic& text, const std::string& code) {
            if (const std::optional<Color> color = ParseColor(code))
                text.SetOutline(*color, text.fontMaterial().GetFloat("_OutlineWidth"));
        });
    widget.AddOptional(
        "SetChildTMPUnderlayColor", +[](TextMeshGraphic& text, const std::string& code) {
            if (const std::optional<Color> color = ParseColor(code)) text.SetColor(*color);
        });
    widget.AddPlain(
        "GetChildTMPInputFieldValue",
        +[](CSGUIWidgetBase& self, int index) { return self.GetChildInputFieldValue(index); });
    widget.AddPlain(
        "SetChildTMPInputFieldValue",
        +[](CSGUIWidgetBase& self, int index, const std::string& text) { self.SetChildInputFieldValue(index, text); });
}

using Changed = Delegate<void(const std::string& child, bool on, const Variant& data)>;

void ListenToToggle(CSGUIWidgetBase& self, int index, const Changed& changed, const Variant& data) {
    Transform* child = self.GetChildTransform(index);
    Toggle* toggle = child ? child->GetComponent<Toggle>() : nullptr;
    if (!toggle) return;
    toggle->onValueChanged.RemoveAllListeners();
    toggle->onValueChanged.Add(
        [changed, data, child = Ref<Transform>(child)](bool on) { changed(child ? child->name() : "", on, data); });
}

void AddControls(ChildOperations& widget) {
    widget.Add(
        "SetChildButtonEnable", +[](Button& button, bool enabled, bool gray) {
            button.SetEnabled(enabled);
            if (auto* image = button.GetComponent<ImageEx>()) image->SetGray(gray);
        });
    widget.Add(
        "SetChildTouchEvent", +[](Transform& child, const TouchEvent::Listener& clicked) {
            TouchEvent::Get(child.sceneObject())->OnClickListen = clicked;
        });
    widget.AddPlain("SetChildToggleChange", ListenToToggle);
    widget.AddPlain(
        "SetToggleChangeFunc",
        +[](CSGUIWidgetBase& self, int index, const Changed& changed) { ListenToToggle(self, index, changed, {}); });
    using Shown = std::function<void(Text * text, float share, float textValue)>;
    widget.Add(
        "SetChildProgressOnValueChang",
        +[](CSGUIProgressbarBase& bar, const Shown& shown) { bar.OnValueChanged = shown; });
    widget.Add("SetAcceleratorOn", +[](Accelerator& accelerator, bool on) { accelerator.isOn = on; });
    widget.Add("SetChildCanvasGroup", &CanvasGroup::SetAlpha);
    widget.Add(
        "SetChildAnimatorInteger",
        +[](Animator& animator, const std::string& name, int value) { animator.SetInteger(name, value); });
}

// ---- transitions by index or name

void OnTransitions(CSGUIWidgetBase& self, int index, auto act) {
    const std::vector<UITransitionBriskData>& all = self.uiTransitionBriskListManagerDict;
    if (all.empty()) return;
    if (index < 0 || index >= int(all.size()))
        throw OutOfRange(fmt::format("{} has no transitions {}", self.name(), index));
    if (const Ref<UITransitionBriskListManager> found = all[size_t(index)].UITransitionMrg) act(*found);
}
void OnTransitions(CSGUIWidgetBase& self, const std::string& key, auto act) {
    for (const UITransitionBriskData& each : self.uiTransitionBriskListManagerDict)
        if (each.UITransitionMrg && each.Name == key) return act(*each.UITransitionMrg);
}
template <class Which>
void PlayTransitions(CSGUIWidgetBase& self, Which which, int playType) {
    OnTransitions(self, which, [&](UITransitionBriskListManager& all) { all.PlayUITransition(playType); });
}
template <class Which>
void ResetTransitions(CSGUIWidgetBase& self, Which which) {
    OnTransitions(self, which, [](UITransitionBriskListManager& all) { all.ReSetUITransition(); });
}

void AddTransitions(ChildOperations& widget) {
    widget.AddPlain("SetChildUITransitionMgrPlay", PlayTransitions<int>);
    widget.AddPlain("SetChildUITransitionMgrPlay", PlayTransitions<const std::string&>);
    widget.AddPlain("SetChildUITransitionMgrReSet", ResetTransitions<int>);
    widget.AddPlain("SetChildUITransitionMgrReSet", ResetTransitions<const std::string&>);
}

// ---- templates, and the widget's position

template <class T>
T* PrefabAs(CSGUIWidgetBase& self, int prefab) {
    Transform* original = self.GetPrefabTransform(prefab);
    if (!original) throw OutOfRange(fmt::format("{} has no template {}", self.name(), prefab));
    return original->GetComponent<T>();
}

void AddTemplates(ChildOperations& widget) {
    widget.AddPlain(
        "GetPrefabTransform", +[](CSGUIWidgetBase& self, int prefab) { return self.GetPrefabTransform(prefab); });
    widget.AddPlain(
        "GetPrefabRectTransform",
        +[](CSGUIWidgetBase& self, int prefab) { return RectTransform::From(self.GetPrefabTransform(prefab)); });
    widget.AddPlain(
        "GetPrefabGameObject", +[](CSGUIWidgetBase& self, int prefab) -> SceneObject* {
            const Transform* original = self.GetPrefabTransform(prefab);
            return original ? &original->sceneObject() : nullptr;
        });
    widget.AddPlain("GetPrefabWindowLua", PrefabAs<CSGUIWindowLua>);
    widget.AddPlain("GetPrefabWidgetBase", PrefabAs<CSGUIWidgetBase>);
    widget.AddPlain(
        "CreateFromRectTransformPrefab", +[](CSGUIWidgetBase& self, int prefab, int child) {
            return RectTransform::From(self.CreateFromTransformPrefab(prefab, child));
        });
    widget.AddPlain(
        "CreateFromRectTransformPrefab",
        +[](CSGUIWidgetBase& self, int prefab, int child, const Vec3& anchoredPosition) {
            RectTransform* copy = RectTransform::From(self.CreateFromTransformPrefab(prefab, child));
            if (copy) copy->SetAnchoredPosition({anchoredPosition.x, anchoredPosition.y});
            return copy;
        });
    widget.AddPlain(
        "InstantiatePrefab", +[](CSGUIWidgetBase& self, int prefab, int parent) -> SceneObject* {
            Transform* copy = self.CreateFromTransformPrefab(prefab, parent);
            return copy ? &copy->sceneObject() : nullptr;
        });
    widget.AddPlain(
        "CreateWindowLuaFromPrefab", +[](CSGUIWidgetBase& self, int prefab, int child) {
            return dynamic_cast<CSGUIWindowLua*>(self.CreateWidgetFromPrefab(prefab, child));
        });
    widget.AddPlain(
        "ClonePrefab", +[](CSGUIWidgetBase& self, const std::string& asset) { return &self.ClonePrefab(asset); });
    widget.AddPlain(
        "ReplaceChild", +[](CSGUIWidgetBase& self, Transform& child, int index, bool copyPosition, bool staysInPlace) {
            self.ReplaceChild(child, index, copyPosition, staysInPlace);
        });
    widget.AddPlain(
        "SetChildTransform",
        +[](CSGUIWidgetBase& self, int index, Transform* child) { self.SetChildTransform(index, child); });
    widget.Add("GetChildWindowLua", +[](Transform& child) { return child.GetComponent<CSGUIWindowLua>(); });
    widget.AddPlain(
        "GetCommonComponent", +[](CSGUIWidgetBase& self, int index, const std::string& ty) -> Component* {
            const Type* type = Type::Find(ty);
            Transform* child = self.GetChildTransform(index);
            return type && child ? child->sceneObject().GetComponent(*type) : nullptr;
        });
    widget.AddPlain("GetWorldPos", +[](CSGUIWidgetBase& self) { return self.transform().position(); });
    widget.AddPlain(
        "SetWorldPos",
        +[](CSGUIWidgetBase& self, float x, float y, float z) { self.transform().SetPosition({x, y, z}); });
    widget.AddPlain(
        "GetWorldPosLB",
        +[](CSGUIWidgetBase& self) { return RectTransform::Of(self.sceneObject()).worldCorners()[0]; });
    widget.AddPlain(
        "GetWorldPosCC", +[](CSGUIWidgetBase& self) {
            const auto corners = RectTransform::Of(self.sceneObject()).worldCorners();
            return Vec3((corners[0].x + corners[2].x) / 2, (corners[0].y + corners[2].y) / 2, 0);
        });
}

}  // namespace

void OfferWidgetOperations() {
    ChildOperations widget;
    AddTemplates(widget);
    AddTransitions(widget);
    AddPlaces(widget);
    AddPictures(widget);
    AddTexts(widget);
    AddControls(widget);
}

}  // namespace client
