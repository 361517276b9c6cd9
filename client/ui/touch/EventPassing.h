// UI elements that pass touches on to what lies below them.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/controls/ControlEvent.h"
#include "engine/ui/events/PointerEventData.h"

namespace client {

// Passes press, release and click on to everything under the pointer, and announces each release by the delayed event
// TRIGGER_PASSEVENT.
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

// Passes press, release and click on only to the objects in FocusedGameObjects, for tutorials. For each object under
// the pointer, fires Hitted if it is one of them, otherwise Missed; a click fires them twice.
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
