// Covers that let touches through to what lies below them.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/controls/ControlEvent.h"
#include "engine/ui/events/PointerEventData.h"

namespace client {

// Everything under the pointer gets its press, release and click, too; the event TRIGGER_PASSEVENT tells of it later.
class TrriggerNoBlock : public Component,
                        public PointerDownHandler,
                        public PointerUpHandler,
                        public PointerClickHandler {
public:
    void OnPointerDown(PointerEventData& event) override;
    void OnPointerUp(PointerEventData& event) override;
    void OnPointerClick(PointerEventData& event) override;
    BOOST_DESCRIBE_CLASS(TrriggerNoBlock, (Component), (), (), ())
};

// Only some get them, as a lesson for beginners wants it. It tells which things were hit and which were not meant; of a
// click it tells twice.
class UIEventBlocker : public Component,
                       public PointerDownHandler,
                       public PointerUpHandler,
                       public PointerClickHandler {
public:
    std::vector<Ref<SceneObject>> FocusedGameObjects;
    ControlEvent<SceneObject*> Hitted, Missed;

    void OnPointerDown(PointerEventData& event) override;
    void OnPointerUp(PointerEventData& event) override;
    void OnPointerClick(PointerEventData& event) override;
    BOOST_DESCRIBE_CLASS(UIEventBlocker, (Component), (FocusedGameObjects, Hitted, Missed), (), ())
};

}  // namespace client
