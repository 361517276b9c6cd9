// Component of a model that lets it appear or disappear: it fades, and can walk in or out at the same time.
//
//     auto* appear = actor.GetAppearComponent<MountAnimation>();
//     appear->PlayAnimation({.fade = AppearAnimationType::APPEAR, .material = MaterialAnimationType::Fade,
//                            .move = AppearAnimationType::APPEAR}, actor, [] { ... });       // called once at the end
#pragma once

#include "client/actor/slots/ProxyFade.h"
#include "client/assets/pools/PooledAsset.h"

namespace client {

class Actor;

enum class AppearAnimationType { NONE = 0, APPEAR = 1, DISAPPEAR = 2, APPEAR_DISAPPEAR = 3 };
BOOST_DESCRIBE_ENUM(AppearAnimationType, NONE, APPEAR, DISAPPEAR, APPEAR_DISAPPEAR)

class AppearAnimationBase : public Component, public IPooledAssetSpawnPoolEventListener {
public:
    float moveSpeed = 9;  // metres per second
    float appearTime = 1, disappearTime = 1;

    struct How {
        AppearAnimationType fade = AppearAnimationType::NONE;
        MaterialAnimationType material = MaterialAnimationType::None;
        AppearAnimationType move = AppearAnimationType::NONE;
        // If empty, the component's own values are used.
        std::optional<float> fadeTime{}, moveTime{}, speed{};
        Transform* moveParent = nullptr;  // the model's parent while it walks in or out; null: unchanged
    };
    // Lets the model appear or disappear. If the same fade is already running, it starts again from its beginning. If
    // the same movement is already running, the model walks on from where it is, for the full time.
    void PlayAnimation(const How& how, Actor& actor, std::function<void()> finishCallBack);
    // Ends the fade and the movement immediately, without calling the callback.
    void OverAnimation();
    // Puts the model at its final position. A fade continues.
    void EndMove();
    bool isMoving() const { return bool(m_Move.actor); }

    void OnDespawnToSpawnPool() override { OverAnimation(); }
    void Update() override;

    BOOST_DESCRIBE_CLASS(AppearAnimationBase, (Component), (moveSpeed, appearTime, disappearTime, OverAnimation), (),
                         ())

private:
    float TimeOf(AppearAnimationType type) const;
    static float ValueAt(AppearAnimationType type, float share);
    void BeginFade(const How& how);
    void BeginMove(const How& how, Actor& actor);
    void EndFade();

    std::function<void()> m_FinishCallBack;
    float m_Now = 0;

    struct FadePart {
        AppearAnimationType type = AppearAnimationType::NONE;
        MaterialAnimationType material = MaterialAnimationType::None;
        float time = 0;
        std::vector<ProxyFade> renderers{};
    } m_Fade;
    struct MovePart {
        AppearAnimationType type = AppearAnimationType::NONE;
        float time = 0, speed = 0;
        Ref<Actor> actor{};
        Ref<Transform> orgParent{};
        Vec3 originalLocalPos{};
        Quat originalLocalRotation{};
        Vec3 originalLocalScale{}, scaleBelowMoveParent{};
    } m_Move;
};

class MountAnimation : public AppearAnimationBase {
public:
    BOOST_DESCRIBE_CLASS(MountAnimation, (AppearAnimationBase), (), (), ())
};

}  // namespace client
