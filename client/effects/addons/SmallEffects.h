// An animator's state that tells who waits for it; and a shot for tests.
#pragma once

#include "client/effects/flight/EffectMoveBase.h"
#include "client/effects/play/EffectObject.h"
#include "engine/animation/AnimatorController.h"
#include "engine/core/Variant.h"

namespace client {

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

// Scenes name it. It hears how the player fares, and leaves the pools as they are.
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

// Marks for who makes effects. The game reads none of them.
MARKER(AlarmRegionController)
MARKER(EffectBallisticsDrawPoint)
MARKER(EffectMaterialGroup)  // "MaterialGroup" in templates

// Fires an effect's flight from one place to another, for who makes effects.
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
