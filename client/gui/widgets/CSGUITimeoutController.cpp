#include "client/gui/widgets/CSGUITimeoutController.h"

#include "engine/core/Time.h"

namespace client {

void CSGUITimeoutController::StartTimeout() {
    m_finished = false;
    m_time_pass = 0;
    m_count = 0;
}

void CSGUITimeoutController::Update() {
    if (m_finished) return;
    m_time_pass += Time::delta();
    if (m_time_pass < m_time_inteval) return;
    m_time_pass = 0;
    m_finished = ++m_count == m_count_max;
    m_onTimeout.Invoke();
}

}  // namespace client
