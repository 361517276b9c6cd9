// Things that an event of an animation state can switch on or off: objects, particles, a parameter of another animator.
// Each action remembers its state and may have a delay.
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
    float m_ActionDelay = 0;  // in seconds
    virtual ~ActiveAction() = default;

    // Executes the action, or its opposite if `flip` is set. Returns false if it has a delay; then call Wait in each
    // frame.
    bool Prepare(bool flip);
    // Returns true as soon as the delay has passed and the action was executed.
    bool Wait(float seconds);
    // Switches the target on or off immediately, even if it already has that state.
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
    std::string m_ActiveIntKey;  // the animator's parameter that is set to one of the two ids below
    int m_ActiveAnimationID = 0, m_inActiveAnimationID = 0;
    BOOST_DESCRIBE_CLASS(AnimatorAction, (ActiveAction),
                         (m_ControlledAnimator, m_ActiveIntKey, m_ActiveAnimationID, m_inActiveAnimationID), (), ())

protected:
    void Apply(bool on) override;
};

}  // namespace client
