#include "client/actor/animation/TimeController.h"

#include "engine/animation/Animator.h"
#include "engine/core/Lists.h"
#include "engine/render/effects/ParticleSystem.h"

namespace client {

ClockController* TimeKeeper::FindClock(const std::string& id) {
    if (id.empty() || !hasInstance()) return nullptr;
    for (ClockController* clock : Instance()->sceneObject().GetComponents<ClockController>())
        if (clock->clockID == id) return clock;
    return nullptr;
}

void ClockController::SetTimeScale(float scale) {
    if (std::fabs(scale - m_TimeScale) <= 1e-6f * std::max(std::fabs(scale), std::fabs(m_TimeScale))) return;
    m_TimeScale = scale;
    RemoveDead(m_TimeController);
    for (const Ref<TimeController>& each : m_TimeController) each->Apply(scale);
}
void ClockController::Join(TimeController& controller) {
    m_TimeController.emplace_back(&controller);
    if (enabled()) controller.Apply(m_TimeScale);
}
void ClockController::Leave(TimeController& controller) {
    RemoveFirst(m_TimeController, Ref<TimeController>(&controller));
}

void TimeController::SetClockID(const std::string& id) {
    if (id == m_ClockID) return;
    Leave();
    m_ClockID = id;
    if (activeAndEnabled()) Join();
}

void TimeController::Join() {
    m_Clock = TimeKeeper::FindClock(m_ClockID);
    if (!m_Clock) return;
    for (Animator* each : sceneObject().GetComponentsInChildren<Animator>()) m_Animators.push_back({each, each->speed});
    for (ParticleSystem* each : sceneObject().GetComponentsInChildren<ParticleSystem>())
        m_ParticleSystems.push_back({each, each->simulationSpeed});
    m_Clock->Join(*this);
}

void TimeController::Leave() {
    if (m_Clock) m_Clock->Leave(*this);
    m_Clock = nullptr;
    Apply(1);
    m_Animators.clear();
    m_ParticleSystems.clear();
}

void TimeController::Apply(float timeScale) {
    for (auto& [animator, speed] : m_Animators)
        if (animator) animator->speed = speed * timeScale;
    for (auto& [particles, speed] : m_ParticleSystems)
        if (particles) particles->simulationSpeed = speed * timeScale;
}

void TimeControllerUtils::SetTimeController(SceneObject& object, const std::string& clockID) {
    auto* controller = object.GetComponent<TimeController>();
    if (controller)
        controller->SetClockID(clockID);
    else if (!clockID.empty())
        object.AddComponent<TimeController>([&](TimeController& added) { added.m_ClockID = clockID; });
}

}  // namespace client
