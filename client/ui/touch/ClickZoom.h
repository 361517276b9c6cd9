// A picture in a scroll view that two fingers zoom about the pointer; one finger scrolls, also the one that is left.
#pragma once

#include "client/Common.h"
#include "engine/ui/controls/ScrollRect.h"

namespace client {

class ClickZoom : public Component,
                  public BeginDragHandler,
                  public DragHandler,
                  public EndDragHandler,
                  public ScrollHandler {
public:
    float maxScale = 4, minScale = 1, speed = 0.1f;  // the last is one step, which may lead past a bound
    float diffOffset = 0;                            // pixels that fingers have to part by
    Ref<RectTransform> rectTrans;
    Ref<ScrollRect> scrollRect;

    void ZoomImageByPos();

    void OnBeginDrag(PointerEventData& event) override;
    void OnDrag(PointerEventData& event) override;
    void OnEndDrag(PointerEventData& event) override;
    void OnScroll(PointerEventData&) override {}
    BOOST_DESCRIBE_CLASS(ClickZoom, (Component), (maxScale, minScale, speed, diffOffset, rectTrans, scrollRect), (), ())

private:
    bool hasZoomed_ = false;
};

}  // namespace client
