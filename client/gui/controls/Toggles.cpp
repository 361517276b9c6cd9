#include "client/gui/controls/Toggles.h"

#include "engine/ui/controls/Toggle.h"

namespace client {

void CSGUIToggleActiveSprite::SetActiveImage(bool isShow) {
    if (m_ActiveObj) m_ActiveObj->SetActive(isShow);
    if (m_NoActiveObj) m_NoActiveObj->SetActive(!isShow);
    CallWindowLua(isShow ? CallFuncActive : CallFuncNoActive);
}

void CSGUIToggleActiveSprite::CallWindowLua(const std::string& methodName) {
    if (methodName.empty()) return;
    CSGUIWidgetBase* window = m_ActiveWindow.get();
    if (!window && m_GetActiveWindowInRuntime) window = sceneObject().GetComponentInParent<CSGUIWidgetBase>();
    if (window) window->Call(methodName, transform().siblingIndex());
}

void CSGUIToggleGroupFinder::Start() {
    if (auto* toggle = GetComponent<Toggle>()) toggle->SetGroup(sceneObject().GetComponentInParent<ToggleGroup>());
}

void CSGUICheckBox::SetCheck(bool flag) {
    if (OverlayTransform) OverlayTransform->sceneObject().SetActive(flag);
}

void CSGUICheckBox::OnPointerClick(PointerEventData&) {
    if (!OverlayTransform) return;
    SetCheck(!GetCheck());
    OnCheckCallback.Fire(GetCheck());
}

}  // namespace client
