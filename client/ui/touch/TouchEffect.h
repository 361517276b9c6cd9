// Enlarges an element while it is pressed.
#pragma once

#include "client/Common.h"
#include "engine/tween/Tween.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

class TouchEffect : public Component, public PointerDownHandler, public PointerUpHandler, public PointerExitHandler {
public:
    float doActionScale = 1.2f, recoverSize = 1;
    float doUpTime = 0.1f, doDownTime = 0.1f;  // seconds: doUpTime to shrink back, doDownTime to grow

    // Returns whether the element is enlarged or still changing its size.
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
    Tween zoom_;  // only one tween at a time, or the longer one would set the final size
};

}  // namespace client
