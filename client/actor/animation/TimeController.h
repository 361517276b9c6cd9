// Named clocks that let some models run slower, faster or not at all while the game continues.
//
//     stage:  {"TimeKeeper": {}, "ClockController": {"clockID": "stage"}}
//     TimeControllerUtils::SetTimeController(model, "stage");
//     TimeKeeper::FindClock("stage")->SetTimeScale(0.2f);       // slows down its animators and particles
#pragma once

#include "client/frame/base/Singleton.h"

namespace engine {
class Animator;
class ParticleSystem;
}  // namespace engine

namespace client {

class TimeController;

class ClockController : public Component {
public:
    std::string clockID;

    float timeScale() const { return m_TimeScale; }
    void SetTimeScale(float scale);
    void Awake() override;
    void OnDestroy() override;

    void Join(TimeController& controller);
    void Leave(TimeController& controller);

    BOOST_DESCRIBE_CLASS(ClockController, (Component), (clockID), (), ())

private:
    float m_TimeScale = 1;
    std::vector<Ref<TimeController>> m_TimeController;
};

// Finds clocks by their ids. The clocks must be on the same object as this component.
class TimeKeeper : public SharedSingletonBehaviour<TimeKeeper> {
public:
    static ClockController* FindClock(const std::string& id);  // returns the clock with this id, or null
    void Awake() override;
    BOOST_DESCRIBE_CLASS(TimeKeeper, (Component), (), (), ())
};

// Lets an animation control the speed of a clock.
class ClockControllerProperty : public Component {
public:
    std::string m_ClockID;
    float m_TimeScale = 1;
    void LateUpdate() override {
        if (ClockController* clock = TimeKeeper::FindClock(m_ClockID)) clock->SetTimeScale(m_TimeScale);
    }
    BOOST_DESCRIBE_CLASS(ClockControllerProperty, (Component), (m_ClockID, m_TimeScale), (), ())
};

// Makes the models below it follow a clock while it is enabled.
class TimeController : public Component {
public:
    const std::string& clockID() const { return m_ClockID; }
    void SetClockID(const std::string& id);
    void Apply(float timeScale);
    void Leave();  // restores the models' own speeds; follows the clock again as soon as there is one with its id
    // sets the animator's own speed, which is multiplied by the clock's
    void SetSpeed(Animator& animator, float speed);
    void Include(SceneObject& part);  // makes an object that was created later follow the clock, too
    void Release(SceneObject& part);  // makes an object ignore the clock and restores its own speeds

    // Connects all controllers that are waiting for a clock.
    static void JoinAll();

    void OnEnable() override { Join(); }
    void OnDisable() override { Leave(); }

    BOOST_DESCRIBE_CLASS(TimeController, (Component), (m_ClockID), (), ())

    std::string m_ClockID;

private:
    // Animators or particle systems that follow the clock, each with its own speed.
    template <class T>
    using Speeds = std::vector<std::pair<Ref<T>, float>>;
    void Join();
    template <class T>
    void Include(SceneObject& part, Speeds<T>& known, float T::* speed);
    template <class T>
    static void Release(Transform& part, Speeds<T>& known, float T::* speed);

    Ref<ClockController> m_Clock;
    Speeds<Animator> m_Animators;
    Speeds<ParticleSystem> m_ParticleSystems;
};

struct TimeControllerUtils {
    // Lets an object follow the clock with this id. An empty `clockID` removes it from its clock.
    static void SetTimeController(SceneObject& object, const std::string& clockID);
    // Returns the nearest controller at or above the component, or null.
    static TimeController* ControllerOf(const Component& one);
    static void SetSpeed(Animator& animator, float speed);
};

}  // namespace client
