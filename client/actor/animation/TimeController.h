// Named clocks: some models run slower, faster or not at all while the game goes on.
//
//     stage:  {"TimeKeeper": {}, "ClockController": {"clockID": "stage"}}
//     TimeControllerUtils::SetTimeController(model, "stage");
//     TimeKeeper::FindClock("stage")->SetTimeScale(0.2f);       // its animators and particles crawl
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

    void Join(TimeController& controller);
    void Leave(TimeController& controller);

    BOOST_DESCRIBE_CLASS(ClockController, (Component), (clockID), (), ())

private:
    float m_TimeScale = 1;
    std::vector<Ref<TimeController>> m_TimeController;
};

// Stands in a scene, with the clocks on the same object.
class TimeKeeper : public SharedSingletonBehaviour<TimeKeeper> {
public:
    static ClockController* FindClock(const std::string& id);  // none for an unknown one
    void Awake() override;
    BOOST_DESCRIBE_CLASS(TimeKeeper, (Component), (), (), ())
};

// Lets an animation drive a clock.
class ClockControllerProperty : public Component {
public:
    std::string m_ClockID;
    float m_TimeScale = 1;
    void LateUpdate() override {
        if (ClockController* clock = TimeKeeper::FindClock(m_ClockID)) clock->SetTimeScale(m_TimeScale);
    }
    BOOST_DESCRIBE_CLASS(ClockControllerProperty, (Component), (m_ClockID, m_TimeScale), (), ())
};

// On the models that follow a clock, as long as it is enabled.
class TimeController : public Component {
public:
    const std::string& clockID() const { return m_ClockID; }
    void SetClockID(const std::string& id);
    void Apply(float timeScale);
    void SetSpeed(Animator& animator, float speed);  // its own: the clock's comes on top
    void Include(SceneObject& part);                 // it came later
    void Release(SceneObject& part);                 // it goes, and runs freely

    // Those that have waited for a clock follow it.
    static void JoinAll();

    void OnEnable() override { Join(); }
    void OnDisable() override { Leave(); }

    BOOST_DESCRIBE_CLASS(TimeController, (Component), (m_ClockID), (), ())

    std::string m_ClockID;

private:
    // What has a speed of its own, and which.
    template <class T>
    using Speeds = std::vector<std::pair<Ref<T>, float>>;
    void Join();
    void Leave();
    template <class T>
    void Include(SceneObject& part, Speeds<T>& known, float T::* speed);
    template <class T>
    static void Release(Transform& part, Speeds<T>& known, float T::* speed);

    Ref<ClockController> m_Clock;
    Speeds<Animator> m_Animators;
    Speeds<ParticleSystem> m_ParticleSystems;
};

struct TimeControllerUtils {
    // An empty clock lets it run freely again.
    static void SetTimeController(SceneObject& object, const std::string& clockID);
    // Each follows the nearest clock above it; none without one.
    static TimeController* ControllerOf(const Component& one);
    static void SetSpeed(Animator& animator, float speed);
};

}  // namespace client
