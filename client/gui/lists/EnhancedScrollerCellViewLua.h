// Cells of script lists: one widget, one that answers to clicks, or a row of several. What fingers do to them goes to
// the function `touchEventMethodName` of the list's table.
#pragma once

#include "client/gui/kit/CSGUIWidgetBase.h"
#include "engine/ui/controls/RecyclingList.h"

namespace client {

class EnhancedScrollerLua;

class EnhancedScrollerCellViewLua : public ListCell {
public:
    Ref<EnhancedScrollerLua> m_Parent;
    std::string touchEventMethodName;
    int touchEventFlag = 0;  // bits of CSGUIEvent

    // On the same object, if there is one; also while its window is hidden.
    CSGUIWidgetBase* widget() const { return GetComponent<CSGUIWidgetBase>(); }
    void RefreshCellView() override;
    // The list's script function `func`: (entry, cell[, this view]).
    virtual void CallCellFunction(const std::string& func);
    // By their places in the row, also while its window is hidden: scripts tell them apart by that.
    virtual void NumberWidgets() {}

    void Awake() override;

    BOOST_DESCRIBE_CLASS(EnhancedScrollerCellViewLua, (ListCell),
                         (touchEventMethodName, touchEventFlag, CallCellFunction), (), ())

protected:
    // `number`: which widget of the row, from 0 on; -1 for a cell.
    void HearTouches(CSGUIWidgetBase* touched, int number);

private:
    void OnTouch(CSGUIEvent event, int count, CSGUIWidgetBase* touched, int number);
};

// Calls "CellCall" when it is clicked.
class EnhancedScrollerClickCellViewLua : public EnhancedScrollerCellViewLua, public PointerClickHandler {
public:
    void OnPointerClick(PointerEventData&) override { CallCellFunction("CellCall"); }
    BOOST_DESCRIBE_CLASS(EnhancedScrollerClickCellViewLua, (EnhancedScrollerCellViewLua), (), (), ())
};

class EnhancedScrollerRowViewLua : public EnhancedScrollerCellViewLua {
public:
    std::vector<Ref<CSGUIWidgetBase>> Cells;
    CSGUIWidgetBase& Cell(int index) const;  // throws OutOfRange
    void NumberWidgets() override;
    void Awake() override;
    BOOST_DESCRIBE_CLASS(EnhancedScrollerRowViewLua, (EnhancedScrollerCellViewLua), (Cells), (), ())
};

// A row of a grid: each of its cells is an entry of its own.
class EnhancedScrollerGridColumn : public EnhancedScrollerCellViewLua {
public:
    std::vector<Ref<EnhancedScrollerCellViewLua>> Cells;
    void OneKeyChild();  // for designers: its direct children
    void NumberWidgets() override;
    void Awake() override;
    BOOST_DESCRIBE_CLASS(EnhancedScrollerGridColumn, (EnhancedScrollerCellViewLua), (Cells, OneKeyChild), (), ())
};

}  // namespace client
