#include "client/gui/widgets/CSGUIRedDot.h"

#include "engine/ui/Canvas.h"

namespace client {

void CSGUIRedDot::SetRedDotNum(int value) {
    if (value == std::exchange(redDotNum_, value) && m_IsVisibled) return;
    if (redDotType == RedDotType::Number && numLabel) numLabel->SetText(value > 1 ? std::to_string(value) : "");
    SetVisible(value > 0);
}

void CSGUIRedDot::SetVisible(bool value, bool forceUpdate) {
    // a dot that is hidden by its position already lies out of view in its template
    if (hideType == HideType::position && !m_IsVisibled) m_IsVisibled = false;
    if (value == std::exchange(m_IsVisibled, value) && !forceUpdate) return;
    if (hideType != HideType::canvas) return CSGUIVisibleModule::Apply(sceneObject(), hideType, value);
    if (Canvas* canvas = GetComponent<Canvas>()) canvas->SetEnabled(value);
}

}  // namespace client
