#include "client/gui/widgets/CSGUITimeoutController.h"

#include "client/gui/windows/CSGUIWindowBase.h"
#include "engine/core/Time.h"

namespace client {

void CSGUITimeoutController::StartTimeout() {
    m_finished = false;
    m_time_pass = 0;
    m_count = 0;
}

void CSGUITimeoutController::Update() {
    if (m_finished) return;
    if (!Time::IsDue(m_time_pass, m_time_inteval)) return;
    m_finished = ++m_count == m_count_max;
    m_onTimeout.Invoke();
}

void CSGUIButtonTimeoutController::Update() {
    if (!CSGUIWindowBase::IsClosing(transform())) CSGUITimeoutController::Update();
}

}  // namespace client
