// Deactivates the items of a scrolled list that are out of view. The owner fills `ItemList` and requests an update when
// something has moved:
//
//     clipper.mNeedUpdateClip = true;
//     clipper.TopBound, clipper.BottomBound;      // after the frame: indices of the first and last visible item
#pragma once

#include "client/Common.h"
#include "engine/ui/RectTransform.h"

namespace client {

class CSGUIListClipper : public Component {
public:
    bool mNeedUpdateClip = false;  // requests an update at the end of the frame; called NeedUpdateClip in scripts
    bool needUpdateClip() const { return mNeedUpdateClip; }
    void SetNeedUpdateClip(bool need) { mNeedUpdateClip = need; }
    Ref<RectTransform> ViewPort, Content;  // the visible area, and what scrolls behind it
    std::vector<Ref<RectTransform>> ItemList;
    int TopBound = -1, BottomBound = -1;  // -1: no item is visible
    bool IsVertical = true, IsTopDown = true;

    void UpdateClip();
    void ClipVertical();
    void ClipHorizontal();
    // Calls OnItemRefresh for each visible item.
    void RefreshVisible();

    void LateUpdate() override { UpdateClip(); }

    BOOST_DESCRIBE_CLASS(CSGUIListClipper, (Component),
                         (mNeedUpdateClip, ViewPort, Content, TopBound, BottomBound, IsVertical, IsTopDown, UpdateClip,
                          RefreshVisible),
                         (), ())

protected:
    virtual void OnItemClipped(RectTransform& rect, int index, bool result);
    virtual void OnItemRefresh(RectTransform& rect, int index) {}

private:
    template <class IsVisible>
    void Clip(IsVisible isVisible);
};

}  // namespace client
