#include "client/actor/animation/ActiveActions.h"

namespace client {

static ActionState Opposite(ActionState state) {
    return state == ActionState::SetActive     ? ActionState::SetInactive
           : state == ActionState::SetInactive ? ActionState::SetActive
                                               : state;
}

bool ActiveAction::Prepare(bool flip) {
    m_RuntineActionState = flip ? Opposite(m_ActionState) : m_ActionState;
    const bool holdsAlready = m_RuntineActionState == (m_PlayState ? ActionState::SetActive : ActionState::SetInactive);
    if (holdsAlready) return true;
    m_ActionTimePassed = 0;
    if (m_ActionDelay > 0) return false;
    Execute();
    return true;
}

bool ActiveAction::Wait(float seconds) {
    m_ActionTimePassed += seconds;
    if (m_ActionTimePassed <= m_ActionDelay) return false;
    Execute();
    return true;
}

void ActiveAction::Execute() {
    if (m_RuntineActionState != ActionState::None) m_PlayState = m_RuntineActionState == ActionState::SetActive;
    Apply(m_PlayState);
}

void GameObjectActiveAction::Apply(bool on) {
    for (size_t i = 0; i < m_ControlGameObjects.size(); ++i)
        if (SceneObject* each = m_ControlGameObjects[i].get()) each->SetActive(on);
}

void ParticleSystemActiveAction::Apply(bool on) {
    for (const Ref<ParticleSystem>& each : m_ControlParticleSystems) {
        if (!each) continue;
        each->emission = on;
        on ? each->Play() : each->Stop();
    }
}
void ParticleSystemActiveAction::SetPlayOnAwake(bool value) {
    for (const Ref<ParticleSystem>& each : m_ControlParticleSystems)
        if (each) each->playOnAwake = value;
}

void AnimatorAction::Apply(bool on) {
    if (m_ControlledAnimator && !m_ActiveIntKey.empty())
        m_ControlledAnimator->SetInteger(m_ActiveIntKey, on ? m_ActiveAnimationID : m_inActiveAnimationID);
}

}  // namespace client
