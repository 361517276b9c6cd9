// Cells of script lists: a single widget, one that reacts to clicks, or a row of several. Their touch events call the
// function `touchEventMethodName` of the list's script table.
#pragma once

#include "client/gui/kit/CSGUIWidgetBase.h"
#include "engine/ui/controls/RecyclingList.h"

namespace client {

class EnhancedScrollerLua;

class EnhancedScrollerCellViewLua : public ListCell {
public:
    Ref<EnhancedScrollerLua> m_Parent;
    std::string touchEventMethodName;
    int touchEventFlag = 0;  // the touch events that are reported to the script, as bits of CSGUIEvent

    // Returns the widget on the same object, or null.
    CSGUIWidgetBase* widget() const { return GetComponent<CSGUIWidgetBase>(); }
    void RefreshCellView() override;
    // Calls the function `func` of the list's script table: (entry, cell[, this view]).
    virtual void CallCellFunction(const std::string& func);
    // Sets each widget's widgetID to its index in the row, by which scripts tell them apart. Not left to Awake, which
    // doesn't run while the window is hidden.
    virtual void NumberWidgets() {}

    void Awake() override;

    BOOST_DESCRIBE_CLASS(EnhancedScrollerCellViewLua, (ListCell),
                         (touchEventMethodName, touchEventFlag, CallCellFunction), (), ())

protected:
    // Reports the widget's touch events to the list's script. `number`: index of the widget in its row, or -1 for a
    // single cell.
    void HearTouches(CSGUIWidgetBase* touched, int number);

private:
    void OnTouch(CSGUIEvent event, int count, CSGUIWidgetBase* touched, int number);
};

// A cell that calls the function "CellCall" of the list's script table when it is clicked.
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
    void OneKeyChild();  // for designers: fills `Cells` with the direct children
    void NumberWidgets() override;
    void Awake() override;
    BOOST_DESCRIBE_CLASS(EnhancedScrollerGridColumn, (EnhancedScrollerCellViewLua), (Cells, OneKeyChild), (), ())
};

}  // namespace client
