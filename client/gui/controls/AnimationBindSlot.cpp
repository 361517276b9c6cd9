/*
 * Hangs elements below slot nodes, so that they move along with these. AddToSlots places one
 * element on request, while BindAt fills all slots when its timing equals bindTimeing, with
 * elements given directly or found by name in windows up the parent chain.
 */
#include "client/gui/controls/AnimationBindSlot.h"

#include "client/gui/windows/CSGUIWindowLua.h"

namespace client {

void AnimationBindSlot::AddToSlots(int index, RectTransform* transform, int x, int y, bool clearBeforeAdd) {
    if (index < 0 || index >= int(slots.size()))
        throw OutOfRange(fmt::format("{} has {} slots, but none with the index {}", name(), slots.size(), index));
    const Ref<RectTransform> place = slots[size_t(index)].Value;
    if (!place) return LogError("动画指定的位置 [{0}] 不存在", index);
    // Counts down, because each destroyed child shifts the ones after it. An element that is
    // already in the slot survives.
    if (clearBeforeAdd)
        for (int i = place->childCount() - 1; i >= 0; --i)
            if (&place->Child(i) != transform) DestroyImmediate(place->Child(i).sceneObject());
    // A null element is allowed: with clearBeforeAdd, the call just empties the slot.
    if (!transform) return;
    transform->SetParent(place.get());
    transform->SetLocalPosition({float(x), float(y), 0});
}

// Unlike AddToSlots, also resets rotation and scale, so the element takes them over from the slot.
static void Bind(Transform& element, RectTransform& place) {
    element.SetParent(&place);
    element.SetLocal(Vec3::zero, Quat::identity, Vec3::one);
}

void AnimationBindSlotAuto::BindAt(BindTiming now) {
    if (now != bindTimeing) return;
    const std::vector<CSGUIWindowLua*> windows = searchType == SearchType::Direct ? decltype(Windows()){} : Windows();
    auto find = [&](const std::string& key) -> Transform* {
        for (const CSGUIWindowLua* window : windows)
            for (const Ref<Transform>& child : window->ChildTransformArray)
                if (child && child->name() == key) return child.get();
        LogError("没有找到指定名称的孩子{0}，请检查孩子名字或选择其他查找类型", key);
        return nullptr;
    };
    for (const SlotInfo& slot : slots) {
        const bool direct = searchType == SearchType::Direct;
        // An empty key skips the slot silently; an unknown one is logged.
        Transform* element = direct ? slot.Target.get() : slot.Key.empty() ? nullptr : find(slot.Key);
        if (element && slot.Value) Bind(*element, *slot.Value);
    }
}

std::vector<CSGUIWindowLua*> AnimationBindSlotAuto::Windows() const {
    std::vector<CSGUIWindowLua*> windows;
    for (const Transform* at = searchRoot ? searchRoot.get() : &transform(); at; at = at->parent()) {
        auto* window = at->GetComponent<CSGUIWindowLua>();
        // Inactive windows are passed over, and the climb goes on above them.
        if (!window || !at->sceneObject().activeInHierarchy()) continue;
        windows.push_back(window);
        if (searchType == SearchType::Nearest) break;
    }
    return windows;
}

}  // namespace client
