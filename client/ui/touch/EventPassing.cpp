#include "client/ui/touch/EventPassing.h"

#include <typeindex>

#include "client/frame/MsgDispatcher.h"
#include "engine/core/Lists.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

namespace {

// Remembers which objects have got which event. A receiver may pass the event on as well, but each object gets it only
// once.
class Passage {
public:
    Passage() { ++depth_; }
    ~Passage() {
        if (--depth_ == 0) reached_.clear();
    }
    bool IsNew(std::type_index event, const Ref<SceneObject>& object) const {
        if (Contains(reached_, std::pair(event, object))) return false;
        reached_.emplace_back(event, object);
        return true;
    }

private:
    static inline int depth_ = 0;
    static inline std::vector<std::pair<std::type_index, Ref<SceneObject>>> reached_;
};

// Visits everything under the pointer, except the object that was hit.
template <class Handler>
void ForEachBelow(const PointerEventData& event, const std::function<void(SceneObject&)>& visit) {
    const EventSystem* events = EventSystem::current();
    if (!events) return;
    const Passage passage;
    std::vector<RaycastResult> results;
    events->RaycastAll(event.position, results);
    const Ref<SceneObject> met = event.pointerCurrentRaycast.object;
    for (const RaycastResult& result : results)
        if (result.object && result.object != met && passage.IsNew(typeid(Handler), result.object))
            visit(*result.object);
}

template <class Handler>
void PassOn(PointerEventData& event, void (Handler::*operation)(PointerEventData&)) {
    ForEachBelow<Handler>(event, [&](SceneObject& object) { EventSystem::Run(object, operation, event); });
}

}  // namespace

void TrriggerNoBlock::OnPointerDown(PointerEventData& event) {
    PassOn(event, &PointerDownHandler::OnPointerDown);
}
void TrriggerNoBlock::OnPointerUp(PointerEventData& event) {
    MsgDispatcher::SendMessageDelay(GlobalEventType::TRIGGER_PASSEVENT);
    PassOn(event, &PointerUpHandler::OnPointerUp);
}
void TrriggerNoBlock::OnPointerClick(PointerEventData& event) {
    PassOn(event, &PointerClickHandler::OnPointerClick);
}

template <class Handler>
static void PassFocused(UIEventBlocker& from, const PointerEventData& event,
                        const std::function<void(SceneObject&)>& press) {
    ForEachBelow<Handler>(event, [&](SceneObject& object) {
        const Ref<SceneObject> pressed = &object;
        const bool isFocused = Contains(from.FocusedGameObjects, pressed);
        if (isFocused) press(object);
        (isFocused ? from.Hitted : from.Missed).Fire(pressed.get());
    });
}
template <class Handler>
static void PassFocused(UIEventBlocker& from, PointerEventData& event, void (Handler::*operation)(PointerEventData&)) {
    PassFocused<Handler>(from, event, [&](SceneObject& object) { EventSystem::Run(object, operation, event); });
}
void UIEventBlocker::OnPointerDown(PointerEventData& event) {
    PassFocused(*this, event, &PointerDownHandler::OnPointerDown);
}
void UIEventBlocker::OnPointerUp(PointerEventData& event) {
    PassFocused(*this, event, &PointerUpHandler::OnPointerUp);
}
// Passes a click on to the focused objects. Those that don't handle clicks get a submit event instead.
void UIEventBlocker::OnPointerClick(PointerEventData& event) {
    PassFocused<SubmitHandler>(*this, event, [](SceneObject& object) {
        if (!object.GetComponent<PointerClickHandler>()) EventSystem::Run(object, &SubmitHandler::OnSubmit);
    });
    PassFocused(*this, event, &PointerClickHandler::OnPointerClick);
}

}  // namespace client
