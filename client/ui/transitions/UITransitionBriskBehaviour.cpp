#include "client/ui/transitions/UITransitionBriskBehaviour.h"

#include "engine/core/Time.h"

namespace client {

void UITransitionBriskBehaviour::Awake() {
    InitializeRunner();
    if (m_Runner) m_Runner->OnAwake(*this);
}

void UITransitionBriskBehaviour::SetConfig(UITransitionConfig* newConfig) {
    if (config) oldConfig = config;
    config = newConfig;
    InitializeRunner();
}

void UITransitionBriskBehaviour::ResetConfig() {
    config = oldConfig;
}

void UITransitionBriskBehaviour::InitializeRunner() {
    // restores what the old runner has changed, before a new one starts
    if (m_Runner && activeAndEnabled()) m_Runner->OnDisable(*this);
    EndRunner();
    if (!config) return;
    m_Runner = UITransitionRunner::Get(*config);
    if (!m_Runner) return;
    runtimeDuration = duration > 0 ? duration : config->preferDuration;
    m_Runner->duration = runtimeDuration;
    runtimeUpdateTiming = updateTiming != UpdateTiming::FromConfig ? updateTiming : config->preferUpdateTiming;
    if (forceUpdateOnEnable || config->forceUpdateOnEnable == ForceUpdateOnEnableMode::Yes)
        runtimeForceUpdateOnEnable = true;
    IsReady();
}

void UITransitionBriskBehaviour::EndRunner() {
    m_HasInited = false;
    if (m_Runner) UITransitionRunner::Recycle(std::move(m_Runner), *this);
}

bool UITransitionBriskBehaviour::IsReady() {
    return m_Runner && (m_HasInited || (m_HasInited = m_Runner->OnInitialize(*this)));
}

void UITransitionBriskBehaviour::PlayRunner() {
    if (!m_Runner) return;
    m_TimePassed = m_DelayTimePassed = 0;
    m_IsRunning = true;
    m_Runner->duration = runtimeDuration;
    m_Runner->OnEnable(*this);
    if (runtimeForceUpdateOnEnable && IsReady()) Show(0);
}

void UITransitionBriskBehaviour::Hold(bool isHeld) {
    if (isHeld && !isHeld_ && activeAndEnabled() && !manualMode && m_IsRunning && IsReady()) {
        m_IsRunning = false;
        Show(1);
    }
    isHeld_ = isHeld;
}

void UITransitionBriskBehaviour::Show(float share) {
    if (!isHeld_) m_Runner->OnUpdate(*this, reverse ? 1 - share : share);
}

void UITransitionBriskBehaviour::SetNormalizedTime(float time) {
    m_NormalizedTime = time;
    manualMode = true;
    if (IsReady()) m_Runner->OnUpdate(*this, time);
}

void UITransitionBriskBehaviour::Advance(UpdateTiming pass) {
    if (pass != runtimeUpdateTiming || manualMode || isHeld_ || !IsReady() || !m_IsRunning) return;
    if (delay > 0 && (m_DelayTimePassed += Time::delta()) < delay) return Show(0);
    m_TimePassed += Time::delta();
    m_IsRunning = m_TimePassed < runtimeDuration;
    Show(m_IsRunning ? m_TimePassed / runtimeDuration : 1);
}

void UITransitionBriskBehaviour::OnDisable() {
    if (!m_Runner) return;
    m_TimePassed = 0;
    m_Runner->OnDisable(*this);
}

}  // namespace client
