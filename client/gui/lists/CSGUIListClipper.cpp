#include "client/gui/lists/CSGUIListClipper.h"

#include "engine/core/SceneObject.h"

namespace client {

void CSGUIListClipper::UpdateClip() {
    if (!std::exchange(mNeedUpdateClip, false) || !ViewPort || !Content) return;
    IsVertical ? ClipVertical() : ClipHorizontal();
}

template <class IsVisible>
void CSGUIListClipper::Clip(IsVisible isVisible) {
    TopBound = BottomBound = -1;
    const Ref<CSGUIListClipper> self = this;
    for (size_t i = 0; self && i < ItemList.size(); ++i) {  // a callback may change the list
        if (!ItemList[i]) continue;
        const bool visible = isVisible(*ItemList[i]);
        if (visible && TopBound < 0) TopBound = int(i);
        if (visible) BottomBound = int(i);
        OnItemClipped(*ItemList[i], int(i), visible);
    }
}

void CSGUIListClipper::ClipVertical() {
    const float moved = Content->anchoredPosition().y, view = ViewPort->rect().height;
    Clip([&, topDown = IsTopDown](const RectTransform& item) {
        const float at = moved + item.anchoredPosition().y, height = item.sizeDelta().y;
        return topDown ? at - height <= 0 && at >= -view : at <= view && item.anchoredPosition().y + height >= 0;
    });
}

void CSGUIListClipper::ClipHorizontal() {
    // Everything is measured from the left edge of the view, since a list may begin on the left or on the right.
    const RectTransform* around = Content->parentRect();
    const float moved = Content->localPosition().x - (around ? around : ViewPort.get())->rect().xMin();
    Clip([&, view = ViewPort->rect().width](const RectTransform& item) {
        const float at = moved + item.localPosition().x;
        return at + item.rect().xMax() >= 0 && at + item.rect().xMin() <= view;
    });
}

void CSGUIListClipper::RefreshVisible() {
    if (TopBound < 0 || BottomBound < 0) {
        mNeedUpdateClip = true;
        UpdateClip();
    }
    if (TopBound < 0 || BottomBound < 0) return;
    for (int i = TopBound; i <= BottomBound && size_t(i) < ItemList.size(); ++i)
        if (RectTransform* item = ItemList[size_t(i)].get()) OnItemRefresh(*item, i);
}

void CSGUIListClipper::OnItemClipped(RectTransform& rect, int, bool result) {
    rect.sceneObject().SetActive(result);
}

}  // namespace client
