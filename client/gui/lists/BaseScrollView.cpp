/*
 * Lays out copies of one slot template in rows and columns and records them in gridList in that
 * order. CreateGrids sets the dimensions, sizes the content and then adds the slots.
 */
#include "client/gui/lists/BaseScrollView.h"

#include "engine/core/Instantiate.h"

namespace client {

void BaseScrollView::SetContentSize() {
    // Each column counts with its spacing, the last one too: the defaults give 5 * (10 + 94) + 3 =
    // 523.
    contentWidth = column * (spacePosX + itemWidth) + itemOffsetX + widthOffset;
    contentHight = row * (spacePosY + itemHeight) + itemOffsetY + hightOffset;
    if (cachRrect) cachRrect->SetSizeDelta({float(contentWidth), float(contentHight)});
}
void BaseScrollView::SetContentLocalPos(int x, int y, int z) {
    if (cachRrect) cachRrect->SetLocalPosition({float(x), float(y), float(z)});
}

void BaseScrollView::AddSlot(int x, int y) {
    if (!slotItem) return;
    SceneObject& slot = Instantiate(*slotItem, {.parent = content ? &content->transform() : nullptr});
    slot.transform().SetLocalPosition({float(x), float(y), 0});
    gridList.emplace_back(&slot);
}

void BaseScrollView::CreateGrids(int row_, int colum_, bool IsHalfAnhorX, bool IsReSetCenteLocalPos) {
    if (row_ == 0) return;
    row = row_;
    if (colum_ != 0) column = colum_;
    if (IsReSetCenteLocalPos) SetContentLocalPos(0, 0, 0);
    // Must come before the slots are placed, since the centred layout reads contentWidth.
    SetContentSize();
    // With IsHalfAnhorX, the slots are centred, and the rows are closer together: the scripts' templates are made for
    // that.
    const int left = IsHalfAnhorX ? itemOffsetX + itemWidth / 2 + -contentWidth / 2 : itemOffsetX;
    // With the default sizes, rows are 104 apart, or 57 when centred.
    const int down = spacePosY + (IsHalfAnhorX ? itemHeight / 2 : itemHeight);
    for (int i = 0; i < row; ++i)
        for (int j = 0; j < column; ++j) AddSlot(left + j * (itemWidth + spacePosX), itemOffsetY - i * down);
}

void BaseScrollView::ReCreateGrids(int newRow) {
    for (int i = row; i < newRow; ++i)
        for (int j = 0; j < column; ++j)
            AddSlot(itemOffsetX + j * (itemWidth + spacePosX), itemOffsetY - i * (itemHeight + spacePosY));
}

void BaseScrollView::ReMoveAllGrids() {
    // The list is emptied before the first slot is destroyed. Slots that are already gone are
    // skipped.
    for (const Ref<SceneObject>& slot : std::exchange(gridList, {}))
        if (slot) Destroy(*slot);
}

}  // namespace client
