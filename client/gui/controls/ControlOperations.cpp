#include "client/gui/controls/ControlOperations.h"

#include "client/gui/controls/AnimationBindSlot.h"
#include "client/gui/controls/CSGUIEllipseList.h"
#include "client/gui/controls/CSGUIPointLineMap.h"
#include "client/gui/kit/ChildOperations.h"

namespace client {
namespace {

template <class T>
T& Inside(Transform& child) {
    if (T* found = ChildOperations::FindInside<T>(child.sceneObject())) return *found;
    throw MissingObject(fmt::format("{} has no {}", child.name(), engine::NameOf(typeid(T))));
}

}  // namespace

void OfferControlOperations() {
    ChildOperations widget;
    widget.Add("GetChildEllipseList", +[](CSGUIEllipseList& list) { return &list; });
    widget.Add("SetChildPointLineMap", &CSGUIPointLineMap::SetPointData);
    widget.Add("SetChildPointLineMapHL", &CSGUIPointLineMap::SetHL);
    widget.Add("GetChildPointLineMapElement", &CSGUIPointLineMap::GetElement);
    widget.Add(
        "SetChildPointLineMapEffect", +[](CSGUIPointLineMap& map, int effectId, bool isPoint) {
            (isPoint ? map.pointEffectId : map.lineEffectId) = effectId;
        });
    widget.Add("SetChildSlotsEx", &AnimationBindSlot::AddToSlots);
    widget.Add(
        "SetChildSlots",
        +[](AnimationBindSlot& slots, int slot, RectTransform* rider) { slots.AddToSlots(slot, rider, 0, 0, false); });
    widget.AddPlain(
        "SetChildSlotsByIndex",
        +[](CSGUIWidgetBase& self, int index, int animSlot, int indexUI, int x, int y, bool clearBeforeAdd) {
            Transform& child = ChildOperations::Needed<Transform>(self, index);
            Inside<AnimationBindSlot>(child).AddToSlots(animSlot, RectTransform::From(self.GetChildTransform(indexUI)),
                                                        x, y, clearBeforeAdd);
        });
    widget.Add(
        "BindChildAnimationBindSlot", +[](Transform& child) { Inside<AnimationBindSlotAuto>(child).BindSlots(); });
}

}  // namespace client
