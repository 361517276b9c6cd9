// The gesture that opens the console on a phone: a long press in the upper left corner, then a few taps.
#include "client/debug/console/BriskDebugTCPTouchInput.h"
#include "client/frame/log/GameLogger.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

void BriskDebugTCPTouchInput::Update() {
    if (!IsTouched()) {
        m_WasTouchDown = false;
        if (m_StrictModeStage == 0) ResetStrict();
        return;
    }
    if (!IsInCorner()) return ResetStrict();
    m_StrictModeStage == 0 ? Hold() : Tap();
    m_WasTouchDown = true;
}

void BriskDebugTCPTouchInput::Hold() {
    m_StrictModePassTime += Time::delta();
    if (m_StrictModePassTime <= m_PressTime) return;
    m_StrictModeStage = 1;
    GameLogger::ShowToast(fmt::format("Enable DebugMode with {} more clicks", m_PressCount), LogType::Warning, 3);
}

void BriskDebugTCPTouchInput::Tap() {
    if (m_WasTouchDown || ++m_StrictModeTouch < m_PressCount) return;
    ResetStrict();
    StartDebugger();
}

void BriskDebugTCPTouchInput::ResetStrict() {
    m_StrictModeStage = m_StrictModeTouch = 0;
    m_StrictModePassTime = 0;
}

int BriskDebugTCPTouchInput::GetTouchCount() const {
    return Input::touches().empty() ? int(Input::IsMouseHeld(0)) : int(Input::touches().size());
}

bool BriskDebugTCPTouchInput::IsTouched() {
    if (GetTouchCount() == 0) return false;
    m_ScreenPosition = Input::touches().empty() ? Input::mousePosition() : Input::touches().front().position;
    return true;
}

bool BriskDebugTCPTouchInput::IsInCorner() const {
    return m_TLTouch && ScreenPlace::Contains(*m_TLTouch, m_ScreenPosition, m_Camera.get());
}

}  // namespace client
