// What is pressed grows a little, and shrinks back when it is let go.
#pragma once

#include "client/Common.h"
#include "engine/tween/Tween.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

class TouchEffect : public Component, public PointerDownHandler, public PointerUpHandler, public PointerExitHandler {
public:
    float doActionScale = 1.2f, recoverSize = 1;
    float doUpTime = 0.1f, doDownTime = 0.1f;  // seconds, of the way back and of the way there

    // Larger than at rest, or on its way back.
    bool isZoomed() const { return isLarge_ || zoom_; }

    void OnPointerDown(PointerEventData&) override { ZoomIn(); }
    void OnPointerUp(PointerEventData&) override { ZoomOut(); }
    void OnPointerExit(PointerEventData&) override { ZoomOut(); }
    void OnDisable() override {
        if (isZoomed()) ZoomOut();
    }
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(TouchEffect, (Component),
                         (doActionScale, recoverSize, doUpTime, doDownTime, OnPointerDown, OnPointerUp, OnPointerExit),
                         (), ())

protected:
    virtual void ZoomIn() { Zoom(true); }
    virtual void ZoomOut() { Zoom(false); }

private:
    void Zoom(bool in);
    bool isLarge_ = false;
    Tween zoom_;  // one at a time: the longer one would have the last word
};

}  // namespace client
