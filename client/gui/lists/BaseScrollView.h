// A grid of equal slots, as for bags. It is created once, and filled by the script that binds its data.
//
//     view:CreateGrids(6, 5, false, true)
//     view:BindData(function(slots) for i = 1, #slots do ... end end)
#pragma once

#include "client/Common.h"
#include "engine/core/Delegate.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/events/PointerEventData.h"

namespace client {

class BaseScrollView : public Component, public BeginDragHandler, public DragHandler, public EndDragHandler {
public:
    using BindDataDelegate = Delegate<void(const std::vector<Ref<SceneObject>>& slots)>;

    Ref<SceneObject> slotItem, content;
    Ref<RectTransform> cachRrect;  // the content's rectangle, which gets the computed size
    int row = 6, column = 5;
    bool isScrolling = false;
    int contentWidth = 0, contentHight = 0;
    std::vector<Ref<SceneObject>> gridList;  // row by row
    int spacePosX = 10, spacePosY = 10, itemOffsetX = 3, itemOffsetY = -3, itemWidth = 94, itemHeight = 94;
    int widthOffset = 0, hightOffset = 0;

    // Adds slots to the existing ones. Does nothing for 0 rows; 0 columns keeps the present number.
    virtual void CreateGrids(int row_, int colum_, bool IsHalfAnhorX, bool IsReSetCenteLocalPos);
    // Adds only the rows that are missing, up to `newRow`.
    virtual void ReCreateGrids(int newRow);
    virtual void BindData(BindDataDelegate onBindDataEvent) { onBindDataEvent(gridList); }
    const std::vector<Ref<SceneObject>>& GetAllGrid() const { return gridList; }
    virtual void ReMoveAllGrids();
    virtual void SetContentSize();
    virtual void SetContentLocalPos(int x, int y, int z);

    void OnBeginDrag(PointerEventData&) override { isScrolling = true; }
    void OnDrag(PointerEventData&) override {}
    void OnEndDrag(PointerEventData&) override { isScrolling = false; }

    BOOST_DESCRIBE_CLASS(BaseScrollView, (Component),
                         (slotItem, content, cachRrect, row, column, spacePosX, spacePosY, itemOffsetX, itemOffsetY,
                          itemWidth, itemHeight, widthOffset, hightOffset, CreateGrids, BindData, GetAllGrid),
                         (), ())

private:
    void AddSlot(int x, int y);
};

}  // namespace client
