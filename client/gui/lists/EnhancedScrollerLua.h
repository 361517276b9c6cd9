// Long lists for scripts. Only the cells in view exist; the list asks its script to fill each as it comes:
//
//     function Bag:OnSetCellView(entry, cell, icon) icon:SetChildText(0, self.things[entry].name) end
//     list:SetScriptObject ... by BindWindow
//     list:InitData(1000, 60)                        -- so many entries, each so high
//
// It stands on the object of a RecyclingList and is its source. Scripts count entries from 1, their calls from 0.
#pragma once

#include "client/gui/lists/IEnhancedScrollerModifierDelegate.h"
#include "client/gui/windows/CSGUIWindowLua.h"
#include "engine/ui/controls/RecyclingList.h"

namespace client {

class EnhancedScrollerCellViewLua;
class EnhancedScrollerModifier;
class EnhancedScrollerRowViewLua;

class EnhancedScrollerLua : public CSGUIWindowLua, public ListSource, public IEnhancedScrollerModifierDelegate {
public:
    struct CellProperty {
        int prefabIndex = 0;  // of CellViewPrefabs
        float height = 0;
    };

    Ref<RecyclingList> Scroller;
    std::vector<Ref<EnhancedScrollerCellViewLua>> CellViewPrefabs;
    Ref<EnhancedScrollerModifier> m_EnhancedScrollerModifier;
    int NumberOfCells = 0;
    float CellHeight = 0;
    Delegate<void(int, int, int)> onTouchEvent;  // scripts keep one there
    // Which functions of its table it calls.
    bool IsOnSetCellView = true, IsOnRefreshCellView = true, IsOnScrollEndCall = false, IsOnScrollLeaveEndCall = false,
         IsOnScrollTopCall = false, IsOnScrollLeaveTopCall = false, IsAllCellViewRefreshFinish = true,
         IsOnModifierFocusDataIndexChange = true, IsOnScrollerScrolled = true;
    bool PassWidgetAsArgument = true;
    bool PassInActiveAsArgument = false;  // tells also of cells that leave

    // ---- for scripts
    void InitData(int n, float h);
    void SetCellCellProperty(int index, int prefabIndex, float height) {
        CellProperties[index] = {prefabIndex, height};
    }
    // {{template, size}, ...} for the first entries.
    void InitCellCellProperty(const std::vector<std::vector<float>>& properties);
    bool GetIsActiveCell(int dataIndex) const { return GetActiveCellView(dataIndex) != nullptr; }
    int GetVisibleCellViewDataIndexRange(int& start, int& end) const;  // how many; -1 and -1 for none
    int GetModifierCurrentFocusDataIndex() const;
    float GetCellPrefabSize(int index) const;
    void JumpToDataIndex(int dataIndex, float scrollerOffset, float cellOffset, bool useSpacing, int tweenType,
                         float tweenTime, std::function<void()> jumpComplete);
    void AutoMove(float speed, float step, bool order, bool vertical, bool isReset);
    void StopAutoMove() { Scroller->StopAutoMove(); }
    void PlayTransitionRunner();  // that of its content, where there is one

    // Changes of one cell, as in CSGUIWidgetBase::SetLuaTable; none when the entry isn't in view.
    using CSGUIWidgetBase::SetLuaTable;
    void SetLuaTable(int dataIndex, const ScriptTable& changes);
    void ClearCellLuaTable(int dataIndex) {}
    // Of the cells of a row: one, or {[0] = changes, ...}.
    void SetCellLuaTable(int dataIndex, int cellIndex, const ScriptTable& changes);
    void SetCellLuaTable(int dataIndex, const ScriptTable& rows);
    void ClearRowLuaTable(int dataIndex) {}
    void ClearRowLuaTable(int dataIndex, int cellIndex) {}
    CSGUIWidgetBase* GetCell(int dataIndex, int cellIndex) const;
    CSGUIWidgetBase* GetCell(int dataIndex, int rowIndex, int cellIndex) const;

    // ---- for the host
    void DoReloadData(float scrollPositionFactor) { Scroller->ReloadData(scrollPositionFactor); }
    void DoRefreshActiveCellViews() { Scroller->RefreshActiveCellViews(); }
    void DoRefreshCellView(int dataIndex);
    int GetCellViewCurIndex() const { return Scroller->GetCellViewIndexAtPosition(Scroller->scrollPosition() + 0.1f); }
    virtual EnhancedScrollerCellViewLua* GetActiveCellView(int dataIndex) const;
    CSGUIWidgetBase* GetActiveCSGUI_Window(int dataIndex) const;
    virtual void RefreshCellView(EnhancedScrollerCellViewLua& cell);
    // The table's function with the cell's numbers; see the cells.
    void CallCellFunction(const std::string& name, EnhancedScrollerCellViewLua& cell);

    int GetNumberOfCells(RecyclingList&) override { return NumberOfCells; }
    float GetCellViewSize(RecyclingList& list, int dataIndex) override;
    ListCell* GetCellView(RecyclingList& list, int dataIndex, int cellIndex) override;

    void SetScriptObject(std::shared_ptr<IScriptStringKeyObject> object) override;
    bool CanCallLuaFunction() const override { return CSGUIWindowLua::CanCallLuaFunction() && hasListener(); }
    void Awake() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(
        EnhancedScrollerLua, (CSGUIWindowLua),
        (Scroller, CellViewPrefabs, m_EnhancedScrollerModifier, NumberOfCells, CellHeight, onTouchEvent,
         IsOnSetCellView, IsOnRefreshCellView, IsOnScrollEndCall, IsOnScrollLeaveEndCall, IsOnScrollTopCall,
         IsOnScrollLeaveTopCall, IsAllCellViewRefreshFinish, IsOnModifierFocusDataIndexChange, IsOnScrollerScrolled,
         PassWidgetAsArgument, PassInActiveAsArgument, InitData, SetCellCellProperty, InitCellCellProperty,
         GetIsActiveCell, GetVisibleCellViewDataIndexRange, GetModifierCurrentFocusDataIndex, GetCellPrefabSize,
         JumpToDataIndex, AutoMove, StopAutoMove, PlayTransitionRunner, (void(int, const ScriptTable&))SetLuaTable,
         (void(const ScriptTable&))SetLuaTable, ClearCellLuaTable, (void(int, int, const ScriptTable&))SetCellLuaTable,
         (void(int, const ScriptTable&))SetCellLuaTable, (void(int))ClearRowLuaTable, (void(int, int))ClearRowLuaTable,
         (CSGUIWidgetBase * (int, int) const) GetCell, (CSGUIWidgetBase * (int, int, int) const) GetCell),
        (), ())

protected:
    virtual void OnCellViewVisibilityChanged(ListCell& cell);
    // The bound functions. Both are logged when they are missing.
    ScriptFunction m_OnSetCellViewFunc, m_OnRefreshCellViewFunc;
    // A window that leaves is forgotten by its script, though fingers still reach its lists.
    bool hasListener() const;
    bool IsToldOf(const ListCell& cell) const { return hasListener() && (cell.active || PassInActiveAsArgument); }
    bool Has(const ScriptFunction& function, const char* name) const;
    const ScriptTable& table() const { return scriptObject()->GetLuaTable(); }

private:
    struct Binding;
    static const Binding bindings[];
    void CallBound(const ScriptFunction& function) const;
    void CallForCell(const ScriptFunction& function, EnhancedScrollerCellViewLua& cell);
    void OnScrolled(Vec2 normalized, float position);
    void OnAllRefreshed();
    EnhancedScrollerRowViewLua* GetRow(int dataIndex) const;

    std::unordered_map<int, CellProperty> CellProperties;
    ScriptFunction m_OnScrollEndCallFunc, m_OnScrollLeaveEndCallFunc, m_OnScrollTopCallFunc, m_OnScrollLeaveTopCallFunc,
        m_OnScrollerScrolled, m_OnAllCellViewRefreshFinish, m_OnModifierFocusDataIndexChange;
    bool IsScrollEnd = false, IsScrollTop = true;
};

}  // namespace client
