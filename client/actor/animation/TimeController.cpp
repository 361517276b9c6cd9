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

void TimeKeeper::Awake() {
    SharedSingletonBehaviour::Awake();
    TimeController::JoinAll();
}

void ClockController::Awake() {
    TimeController::JoinAll();
}
// Models may outlive the scene of their clock.
void ClockController::OnDestroy() {
    for (const Ref<TimeController>& each : std::exchange(m_TimeController, {}))
        if (each) each->Leave();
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

void TimeController::JoinAll() {
    for (TimeController* each : SceneObject::FindComponents<TimeController>())
        if (!each->m_Clock && each->activeAndEnabled()) each->Join();
}
void TimeController::Join() {
    m_Clock = TimeKeeper::FindClock(m_ClockID);
    if (!m_Clock) return;
    Include(sceneObject());
    m_Clock->Join(*this);
}

template <class T>
void TimeController::Include(SceneObject& part, Speeds<T>& known, float T::* speed) {
    for (T* each : part.GetComponentsInChildren<T>()) {
        const bool isKnown = std::ranges::find(known, each, [](auto& one) { return one.first.get(); }) != known.end();
        if (!isKnown && TimeControllerUtils::ControllerOf(*each) == this) known.push_back({each, each->*speed});
    }
}
void TimeController::Include(SceneObject& part) {
    if (!m_Clock) return;
    Include(part, m_Animators, &Animator::speed);
    Include(part, m_ParticleSystems, &ParticleSystem::simulationSpeed);
    if (m_Clock->enabled()) Apply(m_Clock->timeScale());
}

template <class T>
void TimeController::Release(Transform& part, Speeds<T>& known, float T::* speed) {
    std::erase_if(known, [&](auto& one) {
        const auto& [follower, own] = one;
        const bool leaves = !follower || follower->transform().IsChildOf(part);
        if (follower && leaves) follower.get()->*speed = own;
        return leaves;
    });
}
void TimeController::Release(SceneObject& part) {
    Release(part.transform(), m_Animators, &Animator::speed);
    Release(part.transform(), m_ParticleSystems, &ParticleSystem::simulationSpeed);
}

void TimeController::SetSpeed(Animator& animator, float speed) {
    animator.speed = speed;
    auto known = std::ranges::find(m_Animators, &animator, [](auto& one) { return one.first.get(); });
    if (known == m_Animators.end()) return;
    known->second = speed;
    if (m_Clock && m_Clock->enabled()) animator.speed *= m_Clock->timeScale();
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

TimeController* TimeControllerUtils::ControllerOf(const Component& one) {
    for (const Transform* at = &one.transform(); at; at = at->parent())
        if (auto* found = at->GetComponent<TimeController>(); found && !found->clockID().empty()) return found;
    return nullptr;
}
void TimeControllerUtils::SetSpeed(Animator& animator, float speed) {
    if (TimeController* controller = TimeKeeper::hasInstance() ? ControllerOf(animator) : nullptr)
        controller->SetSpeed(animator, speed);
    else
        animator.speed = speed;
}

}  // namespace client
