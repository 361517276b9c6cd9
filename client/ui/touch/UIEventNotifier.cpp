#include "client/ui/touch/UIEventNotifier.h"

#include "engine/core/Lists.h"
#include "engine/core/SceneObject.h"

namespace client {

void UIEventNotifierBase::RegEvent(bool listen) {
    if (std::exchange(isEventRegistered, listen) == listen) return;
    const GestureSignal::Listener onElement{this, &UIEventNotifierBase::On_UIElementTouchUp},
        onAny{this, &UIEventNotifierBase::On_TouchUp};
    if (listen) {
        Gestures::interfaceTouchUp.Add(onElement);
        Gestures::touchUp.Add(onAny);
    } else {
        Gestures::interfaceTouchUp.Remove(onElement);
        Gestures::touchUp.Remove(onAny);
    }
}

void UIEventNotifierGameObject::On_UIElementTouchUp(const Gesture& gesture) {
    Tell(gesture.pickedInterface && Contains(TouchingUIGameObject, gesture.pickedInterface));
}
void UIEventNotifierName::On_UIElementTouchUp(const Gesture& gesture) {
    if (gesture.pickedInterface) Tell(Contains(TouchingUIGameObjectNames, gesture.pickedInterface->name()));
}

}  // namespace client
