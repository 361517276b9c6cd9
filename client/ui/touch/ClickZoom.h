// A picture in a scroll view that can be zoomed with two fingers. The point under the pointer stays in place. One
// finger scrolls, also when the other has been lifted after zooming.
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
    // speed: change of the scale per frame; the last change may exceed the limits
    float maxScale = 4, minScale = 1, speed = 0.1f;
    // The picture grows in frames in which the distance between the fingers grows by more pixels than this. It shrinks
    // if the distance grows by fewer pixels, or becomes smaller.
    float diffOffset = 0;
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
