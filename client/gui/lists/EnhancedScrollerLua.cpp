#include "client/gui/lists/EnhancedScrollerLua.h"

#include "client/gui/lists/EnhancedScrollerCellViewLua.h"
#include "client/gui/lists/EnhancedScrollerModifier.h"
#include "client/ui/transitions/UITransitionBriskBehaviour.h"
#include "engine/lua/ScriptWalk.h"

namespace client {

// ---- binding

struct EnhancedScrollerLua::Binding {
    const char* name;
    bool EnhancedScrollerLua::* isWanted;
    ScriptFunction EnhancedScrollerLua::* function;
};
using List = EnhancedScrollerLua;
const List::Binding List::bindings[] = {
    {"OnSetCellView", &List::IsOnSetCellView, &List::m_OnSetCellViewFunc},
    {"OnRefreshCellView", &List::IsOnRefreshCellView, &List::m_OnRefreshCellViewFunc},
    {"OnScrollEndCall", &List::IsOnScrollEndCall, &List::m_OnScrollEndCallFunc},
    {"OnScrollLeaveEndCall", &List::IsOnScrollLeaveEndCall, &List::m_OnScrollLeaveEndCallFunc},
    {"OnScrollTopCall", &List::IsOnScrollTopCall, &List::m_OnScrollTopCallFunc},
    {"OnScrollLeaveTopCall", &List::IsOnScrollLeaveTopCall, &List::m_OnScrollLeaveTopCallFunc},
    {"OnScrollerScrolled", &List::IsOnScrollerScrolled, &List::m_OnScrollerScrolled},
    {"OnAllCellViewRefreshFinish", &List::IsAllCellViewRefreshFinish, &List::m_OnAllCellViewRefreshFinish},
};

void EnhancedScrollerLua::SetScriptObject(std::shared_ptr<IScriptStringKeyObject> object) {
    CSGUIWindowLua::SetScriptObject(object);
    if (!object) return;
    for (const Binding& each : bindings)
        if (this->*each.isWanted) this->*each.function = object->GetFunction(each.name);
    if (!m_EnhancedScrollerModifier || !IsOnModifierFocusDataIndexChange) return;
    m_OnModifierFocusDataIndexChange = object->GetFunction("OnModifierFocusDataIndexChange");
    onFocusDataIndexChange = [this](int now, int before) {
        if (m_OnModifierFocusDataIndexChange && hasListener())
            m_OnModifierFocusDataIndexChange(table(), now + 1, before + 1);
    };
}

bool EnhancedScrollerLua::hasListener() const {
    if (!scriptObject()) return false;
    for (const Transform* above = transform().parent(); above; above = above->parent())
        if (const auto* window = above->GetComponent<CSGUIWindowLua>(); window && window->IsLeaving()) return false;
    return true;
}

void EnhancedScrollerLua::Awake() {
    isLoaderActiveAndEnabled = true;
    Scroller->scrollerScrolled.Add({this, &EnhancedScrollerLua::OnScrolled});
    Scroller->SetSource(this);
}

void EnhancedScrollerLua::OnDestroy() {
    if (Scroller) {
        Scroller->cellViewVisibilityChanged.RemoveAllListeners();  // otherwise each cell would be reported as hidden
        Scroller->SetSource(nullptr);
    }
    for (const Binding& each : bindings) this->*each.function = {};
    m_OnModifierFocusDataIndexChange = {};
    CSGUIWindowLua::OnDestroy();
}

void EnhancedScrollerLua::CallBound(const ScriptFunction& function) const {
    if (function && hasListener()) function(table());
}

bool EnhancedScrollerLua::Has(const ScriptFunction& function, const char* name) const {
    if (!function) LogError("unable to find function {0} on window {1}", name, this->name());
    return bool(function);
}

// ---- for scripts

void EnhancedScrollerLua::InitData(int n, float h) {
    NumberOfCells = n;
    CellHeight = h;
    Scroller->cellViewVisibilityChanged.RemoveAllListeners();
    Scroller->cellViewVisibilityChanged.Add({this, &EnhancedScrollerLua::OnCellViewVisibilityChanged});
    if (IsAllCellViewRefreshFinish) {
        Scroller->allCellViewsRefreshed.RemoveAllListeners();
        Scroller->allCellViewsRefreshed.Add({this, &EnhancedScrollerLua::OnAllRefreshed});
    }
    Scroller->SetSource(this);  // Awake may not have run: scripts fill hidden tabs, too
    const bool wasScrolled = Scroller->scrollPosition() > 0;
    Scroller->ReloadData();
    if (wasScrolled) OnScrolled({0, 1}, 0);  // the list doesn't report its return to the start
}

void EnhancedScrollerLua::InitCellCellProperty(const std::vector<std::vector<float>>& properties) {
    CellProperties.clear();
    for (size_t i = 0; i < properties.size(); ++i)
        if (properties[i].size() >= 2) CellProperties[int(i)] = {int(properties[i][0]), properties[i][1]};
}

int EnhancedScrollerLua::GetVisibleCellViewDataIndexRange(int& start, int& end) const {
    const std::vector<ListCell*> cells = Scroller->activeCellViews();
    start = cells.empty() ? -1 : cells.front()->dataIndex;
    end = cells.empty() ? -1 : cells.back()->dataIndex;
    return int(cells.size());
}

int EnhancedScrollerLua::GetModifierCurrentFocusDataIndex() const {
    return m_EnhancedScrollerModifier ? m_EnhancedScrollerModifier->GetCurrentFocusDataIndex() : -1;
}

static EnhancedScrollerCellViewLua& TemplateOf(const EnhancedScrollerLua& list, int index) {
    if (index < 0 || index >= int(list.CellViewPrefabs.size()) || !list.CellViewPrefabs[size_t(index)])
        throw OutOfRange(fmt::format("{} has no cell template {}", list.name(), index));
    return *list.CellViewPrefabs[size_t(index)];
}

float EnhancedScrollerLua::GetCellPrefabSize(int index) const {
    const Vec2& size = TemplateOf(*this, index).rectTransform().size();
    return Scroller->scrollDirection == 0 ? size.y : size.x;
}

void EnhancedScrollerLua::JumpToDataIndex(int dataIndex, float scrollerOffset, float cellOffset, bool useSpacing,
                                          int tweenType, float tweenTime, std::function<void()> jumpComplete) {
    Scroller->JumpToDataIndex(dataIndex, scrollerOffset, cellOffset, useSpacing, Ease(tweenType), tweenTime,
                              std::move(jumpComplete));
}
void EnhancedScrollerLua::AutoMove(float speed, float step, bool order, bool, bool isReset) {
    Scroller->AutoMove(speed, step, order, isReset);
}

void EnhancedScrollerLua::PlayTransitionRunner() {
    if (auto* own = Scroller->scrollRect().content->GetComponent<UITransitionBriskBehaviour>())
        own->PlayRunner();
    else
        Scroller->PlayTransitions();
}

// ---- visible cells

EnhancedScrollerCellViewLua* EnhancedScrollerLua::GetActiveCellView(int dataIndex) const {
    return dynamic_cast<EnhancedScrollerCellViewLua*>(Scroller->GetCellViewAtDataIndex(dataIndex));
}
CSGUIWidgetBase* EnhancedScrollerLua::GetActiveCSGUI_Window(int dataIndex) const {
    EnhancedScrollerCellViewLua* cell = GetActiveCellView(dataIndex);
    CSGUIWidgetBase* widget = cell ? cell->widget() : nullptr;
    if (!widget) LogInfo(">>>>>>>>>>>>>>>>>>>>>>>>>>>>>>>>>>>>>>>>>>>>>>>{}", dataIndex);
    return widget;
}
EnhancedScrollerRowViewLua* EnhancedScrollerLua::GetRow(int dataIndex) const {
    return dynamic_cast<EnhancedScrollerRowViewLua*>(Scroller->GetCellViewAtDataIndex(dataIndex));
}

CSGUIWidgetBase* EnhancedScrollerLua::GetCell(int dataIndex, int) const {
    EnhancedScrollerCellViewLua* cell = GetActiveCellView(dataIndex);
    return cell ? cell->widget() : nullptr;
}
CSGUIWidgetBase* EnhancedScrollerLua::GetCell(int, int rowIndex, int cellIndex) const {
    EnhancedScrollerRowViewLua* row = GetRow(rowIndex);
    return row ? &row->Cell(cellIndex) : nullptr;
}

void EnhancedScrollerLua::SetLuaTable(int dataIndex, const ScriptTable& changes) {
    if (CSGUIWidgetBase* widget = GetCell(dataIndex, 0)) widget->SetLuaTable(changes);
}
void EnhancedScrollerLua::SetCellLuaTable(int dataIndex, int cellIndex, const ScriptTable& changes) {
    if (EnhancedScrollerRowViewLua* row = GetRow(dataIndex)) row->Cell(cellIndex).SetLuaTable(changes);
}
void EnhancedScrollerLua::SetCellLuaTable(int dataIndex, const ScriptTable& rows) {
    const Ref<EnhancedScrollerRowViewLua> row = GetRow(dataIndex);
    if (!row || !rows) return;
    WalkNumbers(rows, [&](int cell, lua_State* state, int place) {
        if (row) row->Cell(cell).SetLuaTable(engine::script::Get<ScriptTable>(state, place));
    });
}

void EnhancedScrollerLua::DoRefreshCellView(int dataIndex) {
    if (ListCell* cell = Scroller->GetCellViewAtDataIndex(dataIndex)) cell->RefreshCellView();
}

// ---- the list's source

float EnhancedScrollerLua::GetCellViewSize(RecyclingList& list, int dataIndex) {
    if (getCellHeightCallback) return getCellHeightCallback(list, dataIndex);
    const auto property = CellProperties.find(dataIndex);
    return property == CellProperties.end() ? CellHeight : property->second.height;
}

ListCell* EnhancedScrollerLua::GetCellView(RecyclingList& list, int dataIndex, int) {
    const auto property = CellProperties.find(dataIndex);
    ListCell* cell =
        list.GetCellView(TemplateOf(*this, property == CellProperties.end() ? 0 : property->second.prefabIndex));
    auto* view = static_cast<EnhancedScrollerCellViewLua*>(cell);
    view->m_Parent = this;
    view->NumberWidgets();
    if (onCreateCellView) onCreateCellView(*cell);
    return cell;
}

// ---- calls to the script

void EnhancedScrollerLua::CallForCell(const ScriptFunction& function, EnhancedScrollerCellViewLua& cell) {
    ScriptCall call(function);
    call.Push(table()).Push(cell.dataIndex + 1).Push(cell.cellIndex + 1);
    if (PassWidgetAsArgument) cell.widget() ? call.Push(cell.widget()) : call.Push(&cell.transform());
    if (PassInActiveAsArgument) call.Push(cell.active);
    call.Run(0);
}

void EnhancedScrollerLua::OnCellViewVisibilityChanged(ListCell& cell) {
    if (IsToldOf(cell) && Has(m_OnSetCellViewFunc, "OnSetCellView"))
        CallForCell(m_OnSetCellViewFunc, static_cast<EnhancedScrollerCellViewLua&>(cell));
}
void EnhancedScrollerLua::RefreshCellView(EnhancedScrollerCellViewLua& cell) {
    if (hasListener() && Has(m_OnRefreshCellViewFunc, "OnRefreshCellView")) CallForCell(m_OnRefreshCellViewFunc, cell);
}

void EnhancedScrollerLua::CallCellFunction(const std::string& name, EnhancedScrollerCellViewLua& cell) {
    if (!hasListener()) return;
    if (PassWidgetAsArgument)
        scriptObject()->Call(name, cell.dataIndex + 1, cell.cellIndex + 1);
    else
        scriptObject()->Call(name, cell.dataIndex + 1, cell.cellIndex + 1, &cell);
}

// Notifies the script of the new scroll position, and when the list reaches or leaves its top or end. The new state is
// stored before the calls, so that a script that throws isn't called again until something changes.
void EnhancedScrollerLua::OnScrolled(Vec2 normalized, float) {
    const Ref<EnhancedScrollerLua> self = this;
    if (Scroller->scrollDirection == 0) {
        const bool isEnd = normalized.y <= 0, isTop = normalized.y >= 1;
        const bool wasEnd = std::exchange(IsScrollEnd, isEnd), wasTop = std::exchange(IsScrollTop, isTop);
        if (isEnd != wasEnd) CallBound(isEnd ? m_OnScrollEndCallFunc : m_OnScrollLeaveEndCallFunc);
        if (self && isTop != wasTop) CallBound(isTop ? m_OnScrollTopCallFunc : m_OnScrollLeaveTopCallFunc);
    }
    if (self) CallBound(m_OnScrollerScrolled);
}

void EnhancedScrollerLua::OnAllRefreshed() {
    if (onAllCellViewRefreshFinish) onAllCellViewRefreshFinish();
    CallBound(m_OnAllCellViewRefreshFinish);
}

}  // namespace client
