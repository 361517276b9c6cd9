// A list whose rows show several entries side by side: with 5 columns, entry 12 is cell 2 of row 2. The script sets the
// number of rows, and fills a whole row at once:
//
//     function Bag:OnSetCellView(row, cell, view, icon1, icon2, ...) ... end
//
// A row is an EnhancedScrollerGridColumn, with as many `Cells` as the list has `Columns`.
#pragma once

#include "client/gui/lists/EnhancedScrollerLua.h"

namespace client {

class EnhancedScrollerGridLua : public EnhancedScrollerLua {
public:
    int Columns = 5;

    EnhancedScrollerCellViewLua* GetActiveCellView(int dataIndex) const override;
    ListCell* GetCellView(RecyclingList& list, int dataIndex, int cellIndex) override;
    void RefreshCellView(EnhancedScrollerCellViewLua& cell) override;

    BOOST_DESCRIBE_CLASS(EnhancedScrollerGridLua, (EnhancedScrollerLua), (Columns), (), ())

protected:
    void OnCellViewVisibilityChanged(ListCell& cell) override;
};

}  // namespace client
