#include "client/gui/lists/EnhancedScrollerGridLua.h"

#include "client/frame/log/WarnOnce.h"
#include "client/gui/lists/EnhancedScrollerCellViewLua.h"

namespace client {

EnhancedScrollerCellViewLua* EnhancedScrollerGridLua::GetActiveCellView(int dataIndex) const {
    const int columns = std::max(1, Columns);
    auto* row = dynamic_cast<EnhancedScrollerGridColumn*>(Scroller->GetCellViewAtDataIndex(dataIndex / columns));
    const size_t cell = size_t(std::max(0, dataIndex % columns));
    return row && cell < row->Cells.size() ? row->Cells[cell].get() : nullptr;
}

ListCell* EnhancedScrollerGridLua::GetCellView(RecyclingList& list, int dataIndex, int cellIndex) {
    ListCell* view = EnhancedScrollerLua::GetCellView(list, dataIndex, cellIndex);
    auto* row = dynamic_cast<EnhancedScrollerGridColumn*>(view);
    const size_t cells = row ? row->Cells.size() : 0;
    if (cells != size_t(std::max(1, Columns)))
        WarnOnce("{} has {} columns, but its row {} has an EnhancedScrollerGridColumn with {} cells", name(), Columns,
                 view->name(), cells);
    for (size_t i = 0; i < cells; ++i) {
        if (!row->Cells[i]) continue;
        row->Cells[i]->m_Parent = this;
        row->Cells[i]->dataIndex = dataIndex * std::max(1, Columns) + int(i);
    }
    return view;
}

void EnhancedScrollerGridLua::OnCellViewVisibilityChanged(ListCell& cell) {
    auto* row = dynamic_cast<EnhancedScrollerGridColumn*>(&cell);
    if (!row || !IsToldOf(cell) || !Has(m_OnSetCellViewFunc, "OnSetCellView")) return;
    ScriptCall call(m_OnSetCellViewFunc, int(row->Cells.size()) + 4);
    call.Push(table()).Push(row->dataIndex + 1).Push(row->cellIndex + 1).Push(row);
    for (const Ref<EnhancedScrollerCellViewLua>& each : row->Cells) {
        CSGUIWidgetBase* widget = each ? each->GetComponent<CSGUIWidgetBase>() : nullptr;
        widget ? call.Push(widget) : call.Push(each ? &each->transform() : nullptr);
    }
    call.Run(0);
}

void EnhancedScrollerGridLua::RefreshCellView(EnhancedScrollerCellViewLua& cell) {
    if (hasListener() && Has(m_OnRefreshCellViewFunc, "OnRefreshCellView"))
        m_OnRefreshCellViewFunc(table(), cell.dataIndex + 1, cell.cellIndex + 1, &cell);
}

}  // namespace client
