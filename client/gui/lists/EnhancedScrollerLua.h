// Long lists for scripts. Only the visible cells exist; the list calls its script to fill each one that appears:
//
//     function Bag:OnSetCellView(entry, cell, icon) icon:SetChildText(0, self.things[entry].name) end
//     list:InitData(1000, 60)                        -- 1000 entries, each 60 high (after BindWindow)
//
// It lies on the object of a RecyclingList and is its source. The list counts entries from 1 when it calls scripts;
// scripts count from 0 when they call the list.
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
        int prefabIndex = 0;  // index in CellViewPrefabs
        float height = 0;
    };

    Ref<RecyclingList> Scroller;
    std::vector<Ref<EnhancedScrollerCellViewLua>> CellViewPrefabs;
    Ref<EnhancedScrollerModifier> m_EnhancedScrollerModifier;
    int NumberOfCells = 0;
    float CellHeight = 0;
    Delegate<void(int, int, int)> onTouchEvent;  // unused here; scripts store a function in it
    // Choose which functions of the script table the list calls.
    bool IsOnSetCellView = true, IsOnRefreshCellView = true, IsOnScrollEndCall = false, IsOnScrollLeaveEndCall = false,
         IsOnScrollTopCall = false, IsOnScrollLeaveTopCall = false, IsAllCellViewRefreshFinish = true,
         IsOnModifierFocusDataIndexChange = true, IsOnScrollerScrolled = true;
    bool PassWidgetAsArgument = true;
    // also reports disappearing cells to the script, and passes whether the cell is shown as a further argument
    bool PassInActiveAsArgument = false;

    // ---- for scripts
    void InitData(int n, float h);
    void SetCellCellProperty(int index, int prefabIndex, float height) {
        CellProperties[index] = {prefabIndex, height};
    }
    // Sets the templates and sizes of the first entries, given as {{template, size}, ...}.
    void InitCellCellProperty(const std::vector<std::vector<float>>& properties);
    bool GetIsActiveCell(int dataIndex) const { return GetActiveCellView(dataIndex) != nullptr; }
    // returns the number of visible entries; if there are none, start and end are -1
    int GetVisibleCellViewDataIndexRange(int& start, int& end) const;
    int GetModifierCurrentFocusDataIndex() const;
    float GetCellPrefabSize(int index) const;
    void JumpToDataIndex(int dataIndex, float scrollerOffset, float cellOffset, bool useSpacing, int tweenType,
                         float tweenTime, std::function<void()> jumpComplete);
    void AutoMove(float speed, float step, bool order, bool vertical, bool isReset);
    void StopAutoMove() { Scroller->StopAutoMove(); }
    void PlayTransitionRunner();  // plays the transition of the list's content or, without one, those of its cells

    // Changes one cell, as CSGUIWidgetBase::SetLuaTable does. Does nothing if the entry isn't visible.
    using CSGUIWidgetBase::SetLuaTable;
    void SetLuaTable(int dataIndex, const ScriptTable& changes);
    void ClearCellLuaTable(int dataIndex) {}
    // Change the cells of a row: one cell, or several by {[0] = changes, ...}.
    void SetCellLuaTable(int dataIndex, int cellIndex, const ScriptTable& changes);
    void SetCellLuaTable(int dataIndex, const ScriptTable& rows);
    void ClearRowLuaTable(int dataIndex) {}
    void ClearRowLuaTable(int dataIndex, int cellIndex) {}
    CSGUIWidgetBase* GetCell(int dataIndex, int cellIndex) const;
    CSGUIWidgetBase* GetCell(int dataIndex, int rowIndex, int cellIndex) const;

    // ---- for the C++ client
    void DoReloadData(float scrollPositionFactor) { Scroller->ReloadData(scrollPositionFactor); }
    void DoRefreshActiveCellViews() { Scroller->RefreshActiveCellViews(); }
    void DoRefreshCellView(int dataIndex);
    int GetCellViewCurIndex() const { return Scroller->GetCellViewIndexAtPosition(Scroller->scrollPosition() + 0.1f); }
    virtual EnhancedScrollerCellViewLua* GetActiveCellView(int dataIndex) const;
    CSGUIWidgetBase* GetActiveCSGUI_Window(int dataIndex) const;
    virtual void RefreshCellView(EnhancedScrollerCellViewLua& cell);
    // Calls a function of the script table with the cell's data index and cell index, both counted from 1. Also passes
    // the cell itself, unless PassWidgetAsArgument is set.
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
    // Functions of the script table. If one of these two is missing, an error is logged.
    ScriptFunction m_OnSetCellViewFunc, m_OnRefreshCellViewFunc;
    // Returns whether the script still listens. A closing window has already been dropped by its script, but its lists
    // can still be touched.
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
