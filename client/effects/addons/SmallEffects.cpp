#include "client/effects/addons/SmallEffects.h"

#include "client/effects/play/ParticleSystemController.h"
#include "client/frame/MsgDispatcher.h"
#include "engine/core/Instantiate.h"
#include "engine/tween/Tween.h"

namespace client {

void DrawCardEffect::Draw(SceneObject* face, bool active, float duration) {
    Tweens::KillAll({.target = &transform()});
    const Vec3 open = transform().localScale();
    Tweens::Scale(transform(), {0, open.y, open.z}, duration)
        .OnComplete([this, open, active, duration, shown = Ref<SceneObject>(face)] {
            if (shown) shown->SetActive(active);
            Tweens::Scale(transform(), {1, open.y, open.z}, duration);
        });
}
void DrawCardEffect::OnDestroy() {
    Tweens::KillAll({.target = &transform()});
}

void GameEffectPoolStateChecker::Start() {
    using Self = GameEffectPoolStateChecker;
    MsgDispatcher::AddEventListener(GlobalEventType::EVT_PLAYER_STATE_CHANGE, {this, &Self::OnPlayerStateChange});
    MsgDispatcher::AddEventListener(GlobalEventType::EVT_PLAYER_DESTORYED, {this, &Self::OnPlayerDestoryedEvent});
}
void GameEffectPoolStateChecker::OnDestroy() {
    using Self = GameEffectPoolStateChecker;
    MsgDispatcher::RemoveEventListener(GlobalEventType::EVT_PLAYER_STATE_CHANGE, {this, &Self::OnPlayerStateChange});
    MsgDispatcher::RemoveEventListener(GlobalEventType::EVT_PLAYER_DESTORYED, {this, &Self::OnPlayerDestoryedEvent});
}

void EffectTestComponent::Fire() {
    StartSequence(FireNextFrame());
}
Sequence EffectTestComponent::FireNextFrame() {
    co_await NextFrame();
    EffectMoveBase* path = mEffectObject ? mEffectObject->GetComponent<EffectMoveBase>() : nullptr;
    if (!path || !pointA || !pointB) co_return;
    mEffectObject->SetVisible(true);  // the end of the last shot hid it
    mEffectObject->TestInit();
    ParticleSystemController* particles = mEffectObject->parSysCtrl();
    if (!particles) co_return;
    path->onTimeout = [particles](const Vec3&) { particles->Sleep(); };
    path->onCollision = [this, particles](const Vec3& pos) {
        if (HitEffect) Instantiate(HitEffect->sceneObject()).transform().SetPosition(pos);
        particles->Sleep();
    };
    particles->SleepHandler = [this](ParticleSystemController&) {
        if (mEffectObject) mEffectObject->SetVisible(false);
    };
    particles->Wakeup(-1, true);
    path->Speed = Speed;
    path->SetPositions(pointA->TransformPoint(Offset), pointB->position());
    path->Run();
}
void EffectTestComponent::RequestSleep() {
    if (mEffectObject) mEffectObject->RequestSleep(true);
}

}  // namespace client
