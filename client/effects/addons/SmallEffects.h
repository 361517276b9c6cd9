// An effect's sound, an animator state behaviour with callbacks, markers for the effects' authors, and a test component
// for flights.
#pragma once

#include "client/effects/flight/EffectMoveBase.h"
#include "client/effects/play/EffectObject.h"
#include "engine/animation/AnimatorController.h"
#include "engine/core/Variant.h"

namespace client {

// Plays a sound of the sound table each time the effect is shown. The sound of a distant effect is quieter.
class EffectSound : public Component {
public:
    int soundID = 0;
    void OnEnable() override { StartSequence(PlayInPlace()); }
    BOOST_DESCRIBE_CLASS(EffectSound, (Component), (soundID), (), ())

private:
    Sequence PlayInPlace();
};

class EffectStateMachineBehaviour : public StateMachineBehaviour {
public:
    using OnStateMachineStateChange = std::function<void(Animator&, const AnimatorStateInfo&, int layer)>;
    OnStateMachineStateChange mOnStateEnter, mOnStateLeave;
    void OnStateEnter(Animator& animator, const AnimatorStateInfo& state, int layer) override {
        if (mOnStateEnter) mOnStateEnter(animator, state, layer);
    }
    void OnStateExit(Animator& animator, const AnimatorStateInfo& state, int layer) override {
        if (mOnStateLeave) mOnStateLeave(animator, state, layer);
    }
    BOOST_DESCRIBE_CLASS(EffectStateMachineBehaviour, (StateMachineBehaviour), (), (), ())
};

// Scenes contain this component. It listens to events of the local player, but its handlers do nothing.
class GameEffectPoolStateChecker : public Component {
public:
    std::string poolName = "#GameEffect";
    int oftenCullTime = 180, nomalCullTime = 0;

    static GameEffectPoolStateChecker* Instance() { return mInstance.get(); }
    void Awake() override { mInstance = this; }
    void Start() override;
    void OnDestroy() override;
    BOOST_DESCRIBE_CLASS(GameEffectPoolStateChecker, (Component), (poolName, oftenCullTime, nomalCullTime), (), ())

private:
    void OnPlayerStateChange(const std::vector<Variant>&) {}
    void OnPlayerDestoryedEvent(const std::vector<Variant>&) {}
    static inline Ref<GameEffectPoolStateChecker> mInstance;
};

// Markers for the authors of effects; the game doesn't read them.
MARKER(AlarmRegionController)
MARKER(EffectBallisticsDrawPoint)
MARKER(EffectMaterialGroup)  // named "MaterialGroup" in templates

// Lets the authors of effects try out a flight: fires an effect from one object to another.
class EffectTestComponent : public Component {
public:
    Ref<Transform> pointA, pointB, HitEffect;
    Ref<EffectObject> mEffectObject;
    float Speed = 5;
    Vec3 Offset;
    void Fire();
    void RequestSleep();
    BOOST_DESCRIBE_CLASS(EffectTestComponent, (Component),
                         (pointA, pointB, HitEffect, mEffectObject, Speed, Offset, Fire, RequestSleep), (), ())

private:
    Sequence FireNextFrame();
};

}  // namespace client
