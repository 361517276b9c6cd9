// Hides the items of a scrolled list that lie outside of the view. The owner fills `ItemList` and says when something
// has moved:
//
//     clipper.mNeedUpdateClip = true;
//     clipper.TopBound, clipper.BottomBound;      // after the frame: the first and last item in view
#pragma once

#include "client/Common.h"
#include "engine/ui/RectTransform.h"

namespace client {

class CSGUIListClipper : public Component {
public:
    bool mNeedUpdateClip = false;  // scripts know it as NeedUpdateClip
    bool needUpdateClip() const { return mNeedUpdateClip; }
    void SetNeedUpdateClip(bool need) { mNeedUpdateClip = need; }
    Ref<RectTransform> ViewPort, Content;  // what can be seen; what scrolls
    std::vector<Ref<RectTransform>> ItemList;
    int TopBound = -1, BottomBound = -1;  // -1: none in view
    bool IsVertical = true, IsTopDown = true;

    void UpdateClip();
    void ClipVertical();
    void ClipHorizontal();
    // Tells of each item in view.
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
