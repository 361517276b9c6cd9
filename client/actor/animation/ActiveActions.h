// What an event of a model's state can switch: objects, particles, a number of another animator. Each remembers whether
// its things are on, and may wait before it acts.
#pragma once

#include "client/Common.h"
#include "engine/animation/Animator.h"
#include "engine/core/SceneObject.h"
#include "engine/render/effects/ParticleSystem.h"

namespace client {

enum class ActionState { None = 0, SetActive = 1, SetInactive = 2 };
BOOST_DESCRIBE_ENUM(ActionState, None, SetActive, SetInactive)

class ActiveAction {
public:
    ActionState m_ActionState = ActionState::None;
    float m_ActionDelay = 0;  // seconds
    virtual ~ActiveAction() = default;

    // With `flip` the opposite. False: it waits for its time.
    bool Prepare(bool flip);
    // True when its time has come, and it has acted.
    bool Wait(float seconds);
    // Without asking what is on already.
    void Initialize(bool on) {
        m_PlayState = on;
        Apply(on);
    }

    BOOST_DESCRIBE_CLASS(ActiveAction, (), (m_ActionState, m_ActionDelay), (), ())

protected:
    virtual void Apply(bool on) = 0;

private:
    void Execute();
    ActionState m_RuntineActionState = ActionState::None;
    float m_ActionTimePassed = 0;
    bool m_PlayState = false;
};

class GameObjectActiveAction : public ActiveAction {
public:
    std::vector<Ref<SceneObject>> m_ControlGameObjects;
    BOOST_DESCRIBE_CLASS(GameObjectActiveAction, (ActiveAction), (m_ControlGameObjects), (), ())

protected:
    void Apply(bool on) override;
};

class ParticleSystemActiveAction : public ActiveAction {
public:
    std::vector<Ref<ParticleSystem>> m_ControlParticleSystems;
    void SetPlayOnAwake(bool value);
    BOOST_DESCRIBE_CLASS(ParticleSystemActiveAction, (ActiveAction), (m_ControlParticleSystems), (), ())

protected:
    void Apply(bool on) override;
};

class AnimatorAction : public ActiveAction {
public:
    Ref<Animator> m_ControlledAnimator;
    std::string m_ActiveIntKey;  // the parameter
    int m_ActiveAnimationID = 0, m_inActiveAnimationID = 0;
    BOOST_DESCRIBE_CLASS(AnimatorAction, (ActiveAction),
                         (m_ControlledAnimator, m_ActiveIntKey, m_ActiveAnimationID, m_inActiveAnimationID), (), ())

protected:
    void Apply(bool on) override;
};

}  // namespace client
