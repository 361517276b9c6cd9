// Controllers that end effects in different ways: with the animator's leave animation, when a lifetime is over, after a
// delay, by letting looping particles die out, or by hiding an arrow first.
#pragma once

#include "client/effects/play/ParticleSystemController.h"
#include "engine/animation/Animator.h"

namespace client {

class ParticleSystemAnimatorController : public ParticleSystemController {
public:
    void Awake() override;
    BOOST_DESCRIBE_CLASS(ParticleSystemAnimatorController, (ParticleSystemController), (), (), ())

protected:
    void DOWakeup(bool isRespawn) override;
    void DOSleep() override;

private:
    Ref<Animator> m_Animator;
};

class ParticleSystemLifeController : public ParticleSystemController {
public:
    void Sleep() override;
    void Update() override;
    BOOST_DESCRIBE_CLASS(ParticleSystemLifeController, (ParticleSystemController), (), (), ())

protected:
    static constexpr float UNSET_LIFETIME = -255;
    void DOWakeup(bool isRespawn) override;
    void SetCurrentLifeTime(float time) override { m_Lifetime = time; }
    float m_Lifetime = UNSET_LIFETIME, m_LifetimePassed = 0;
};

class ParticleSystemLoopController : public ParticleSystemLifeController {
public:
    BOOST_DESCRIBE_CLASS(ParticleSystemLoopController, (ParticleSystemLifeController), (), (), ())

protected:
    void DOWakeup(bool isRespawn) override;
    void DOSleep() override;
};

class ParticleSystemArrowController : public ParticleSystemLoopController {
public:
    Ref<SceneObject> mArrow;
    float mDelayHideArrowTime = 0;
    BOOST_DESCRIBE_CLASS(ParticleSystemArrowController, (ParticleSystemLoopController), (mArrow, mDelayHideArrowTime),
                         (), ())

protected:
    void DOWakeup(bool isRespawn) override;
    void DOSleep() override;

private:
    Tween m_DelayHideArrow;
};

class ParticleSystemLifeFader : public ParticleSystemLoopController {
public:
    std::vector<Ref<ParticleSystem>> StopEmission;
    void AutoFetchFadeout();
    void Pause() override;  // stops emission, so that its particles die out
    void Resume() override;
    BOOST_DESCRIBE_CLASS(ParticleSystemLifeFader, (ParticleSystemLoopController), (StopEmission, AutoFetchFadeout), (),
                         ())

protected:
    void DOWakeup(bool isRespawn) override;
    void DOSleep() override;
};

// Shows the parts of an effect that are listed for the global level of detail, and hides those of the other levels.
class ParticleSystemControllerLOD : public Component {
public:
    struct LODGroup {
        std::vector<Ref<SceneObject>> gameObjects;
        BOOST_DESCRIBE_CLASS(LODGroup, (), (gameObjects), (), ())
    };
    std::vector<LODGroup> m_LODGroup;

    void ChangeLODSetting(int lodindex, int maxIndex);
    void OnEnable() override;
    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(ParticleSystemControllerLOD, (Component), (m_LODGroup), (), ())
};

}  // namespace client
