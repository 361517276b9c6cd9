#include "client/gui/lists/EnhancedScrollerCellViewLua.h"

#include "client/gui/lists/EnhancedScrollerLua.h"

namespace client {

void EnhancedScrollerCellViewLua::Awake() {
    HearTouches(widget(), -1);
}

void EnhancedScrollerCellViewLua::HearTouches(CSGUIWidgetBase* touched, int number) {
    if (!touched || touchEventFlag == 0 || touchEventMethodName.empty()) return;
    touched->SetTouchEvent(
        [self = Ref<EnhancedScrollerCellViewLua>(this), number](CSGUIEvent event, int count, CSGUIWidgetBase* widget) {
            if (self) self->OnTouch(event, count, widget, number);
        },
        touchEventFlag);
}

void EnhancedScrollerCellViewLua::OnTouch(CSGUIEvent event, int count, CSGUIWidgetBase* touched, int number) {
    if (!m_Parent || !m_Parent->CanCallLuaFunction()) return;
    const ScriptFunction function = m_Parent->scriptObject()->GetMethodWithName(touchEventMethodName);
    if (!function) return;
    ScriptCall call(function);
    call.Push(m_Parent->scriptObject()->GetLuaTable()).Push(int(event)).Push(count).Push(dataIndex + 1);
    if (number >= 0) call.Push(number + 1);
    if (m_Parent->PassWidgetAsArgument) call.Push(touched);
    call.Run(0);
}

void EnhancedScrollerCellViewLua::RefreshCellView() {
    if (m_Parent) m_Parent->RefreshCellView(*this);
}
void EnhancedScrollerCellViewLua::CallCellFunction(const std::string& func) {
    if (m_Parent) m_Parent->CallCellFunction(func, *this);
}

// ---- rows

void EnhancedScrollerRowViewLua::NumberWidgets() {
    for (size_t i = 0; i < Cells.size(); ++i)
        if (Cells[i]) Cells[i]->widgetID = int(i);
}
void EnhancedScrollerRowViewLua::Awake() {
    NumberWidgets();
    for (size_t i = 0; i < Cells.size(); ++i) HearTouches(Cells[i].get(), int(i));
}

CSGUIWidgetBase& EnhancedScrollerRowViewLua::Cell(int index) const {
    if (index < 0 || index >= int(Cells.size()) || !Cells[size_t(index)])
        throw OutOfRange(fmt::format("row {} has no cell {}", name(), index));
    return *Cells[size_t(index)];
}

void EnhancedScrollerGridColumn::NumberWidgets() {
    for (size_t i = 0; i < Cells.size(); ++i)
        if (CSGUIWidgetBase* cell = Cells[i] ? Cells[i]->widget() : nullptr) cell->widgetID = int(i);
}
void EnhancedScrollerGridColumn::Awake() {
    NumberWidgets();
    for (size_t i = 0; i < Cells.size(); ++i)
        if (Cells[i]) HearTouches(Cells[i]->widget(), int(i));
}

void EnhancedScrollerGridColumn::OneKeyChild() {
    Cells.clear();
    for (Transform* child : transform().children())
        if (auto* cell = child->GetComponent<EnhancedScrollerCellViewLua>()) Cells.emplace_back(cell);
}

}  // namespace client
