#include "client/ui/touch/EventPassing.h"

#include "client/frame/MsgDispatcher.h"
#include "engine/core/Lists.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

namespace {

// Who got the event. What is reached may pass it on itself: each gets it once all the same.
class Passage {
public:
    Passage() { ++depth_; }
    ~Passage() {
        if (--depth_ == 0) reached_.clear();
    }
    bool IsNew(const Ref<SceneObject>& object) const {
        if (Contains(reached_, object)) return false;
        reached_.push_back(object);
        return true;
    }

private:
    static inline int depth_ = 0;
    static inline std::vector<Ref<SceneObject>> reached_;
};

// What lies under the pointer, save the thing that was met.
void ForEachBelow(const PointerEventData& event, const std::function<void(SceneObject&)>& visit) {
    const EventSystem* events = EventSystem::current();
    if (!events) return;
    const Passage passage;
    std::vector<RaycastResult> results;
    events->RaycastAll(event.position, results);
    const Ref<SceneObject> met = event.pointerCurrentRaycast.object;
    for (const RaycastResult& result : results)
        if (result.object && result.object != met && passage.IsNew(result.object)) visit(*result.object);
}

template <class Handler>
void PassOn(PointerEventData& event, void (Handler::*operation)(PointerEventData&)) {
    ForEachBelow(event, [&](SceneObject& object) { EventSystem::Run(object, operation, event); });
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

void UIEventBlocker::PassEvent(const PointerEventData& event, const std::function<void(SceneObject&)>& press) {
    ForEachBelow(event, [&](SceneObject& object) {
        const bool isFocused = Contains(FocusedGameObjects, Ref<SceneObject>(&object));
        const Ref<SceneObject> pressed = &object;
        if (isFocused) press(object);
        (isFocused ? Hitted : Missed).Fire(pressed.get());
    });
}
void UIEventBlocker::OnPointerDown(PointerEventData& event) {
    PassEvent(event, [&](SceneObject& object) { EventSystem::Run(object, &PointerDownHandler::OnPointerDown, event); });
}
void UIEventBlocker::OnPointerUp(PointerEventData& event) {
    PassEvent(event, [&](SceneObject& object) { EventSystem::Run(object, &PointerUpHandler::OnPointerUp, event); });
}
// What answers to both would act twice.
void UIEventBlocker::OnPointerClick(PointerEventData& event) {
    PassEvent(event, [](SceneObject& object) {
        if (!object.GetComponent<PointerClickHandler>()) EventSystem::Run(object, &SubmitHandler::OnSubmit);
    });
    PassEvent(event,
              [&](SceneObject& object) { EventSystem::Run(object, &PointerClickHandler::OnPointerClick, event); });
}

}  // namespace client
