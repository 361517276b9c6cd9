// Slots in an animated part of a window, which carry other elements along:
//
//     slots.AddToSlots(0, &icon, 0, 12, true);      // replaces whatever is in slot 0
//
// AnimationBindSlotAuto finds the elements itself, by their names in the enclosing windows.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/ui/RectTransform.h"

namespace client {

class CSGUIWindowLua;

struct SlotInfo {
    std::string Key;           // name of an element in a window's ChildTransformArray
    Ref<RectTransform> Value;  // the slot's node, which becomes the element's parent
    Ref<RectTransform> Target;
};
BOOST_DESCRIBE_STRUCT(SlotInfo, (), (Key, Value, Target))

class AnimationBindSlot : public Component {
public:
    std::vector<SlotInfo> slots;
    // Puts an element into a slot, at an offset. Throws OutOfRange if there is no such slot.
    void AddToSlots(int index, RectTransform* transform, int x, int y, bool clearBeforeAdd);
    BOOST_DESCRIBE_CLASS(AnimationBindSlot, (Component), (slots, AddToSlots), (), ())
};

// Which of the enclosing windows are searched for the elements. Direct: none, SlotInfo::Target is used instead.
enum class SearchType { Nearest = 0, Furthest = 1, All = 2, Direct = 3 };
BOOST_DESCRIBE_ENUM(SearchType, Nearest, Furthest, All, Direct)
enum class BindTiming { Awake = 0, Start = 1, Custom = 2 };
BOOST_DESCRIBE_ENUM(BindTiming, Awake, Start, Custom)

class AnimationBindSlotAuto : public AnimationBindSlot {
public:
    SearchType searchType = SearchType::Nearest;
    BindTiming bindTimeing = BindTiming::Start;
    Ref<Transform> searchRoot;  // the search for enclosing windows begins here; defaults to this object

    void BindSlots() { BindAt(BindTiming::Custom); }

    void Awake() override { BindAt(BindTiming::Awake); }
    void Start() override { BindAt(BindTiming::Start); }
    BOOST_DESCRIBE_CLASS(AnimationBindSlotAuto, (AnimationBindSlot), (searchType, bindTimeing, searchRoot, BindSlots),
                         (), ())

private:
    void BindAt(BindTiming now);
    std::vector<CSGUIWindowLua*> Windows() const;  // the enclosing windows, nearest first
};

}  // namespace client
