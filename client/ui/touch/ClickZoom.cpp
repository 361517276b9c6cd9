#include "client/ui/touch/ClickZoom.h"

#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

void ClickZoom::OnBeginDrag(PointerEventData& event) {
    if (scrollRect && Input::Axis("Mouse ScrollWheel") == 0) scrollRect->OnBeginDrag(event);
}
void ClickZoom::OnDrag(PointerEventData& event) {
    const bool zooms = Input::touches().size() > 1;
    if (zooms) ZoomImageByPos();
    if (!scrollRect) return;
    if (std::exchange(hasZoomed_, zooms) && !zooms) scrollRect->OnBeginDrag(event);
    zooms ? scrollRect->OnEndDrag(event) : scrollRect->OnDrag(event);
}
void ClickZoom::OnEndDrag(PointerEventData& event) {
    if (scrollRect) scrollRect->OnEndDrag(event);
}

void ClickZoom::ZoomImageByPos() {
    if (!rectTrans || Input::touches().size() < 2) return;
    const Touch &first = Input::touches()[0], &second = Input::touches()[1];
    const Vec3 scale = transform().localScale();
    const Vec2 pointer = Input::mousePosition(), size = rectTrans->size();
    const Camera* camera = Canvas::CameraOf(transform());
    // Moves the pivot to the point under the pointer, so that this point stays in place while the picture is scaled.
    const std::optional<Vec2> point = ScreenPlace::ToLocal(*rectTrans, pointer, camera);
    const std::optional<Vec3> place = ScreenPlace::ToWorld(*rectTrans, pointer, camera);
    if (point && place && size.x > 0 && size.y > 0 && scale.x != 0 && scale.y != 0) {
        rectTrans->SetPivot(rectTrans->pivot() + *point / size);
        rectTrans->SetPosition(*place);
    }

    const float before = ((first.position - first.delta) - (second.position - second.delta)).length();
    const float spread = (first.position - second.position).length() - before;
    if (spread > diffOffset && scale.x < maxScale) transform().SetLocalScale(scale + Vec3::one * speed);
    if (spread < diffOffset && scale.x >= minScale) transform().SetLocalScale(scale - Vec3::one * speed);
}

}  // namespace client
