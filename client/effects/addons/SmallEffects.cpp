/*
 * Plays the sounds of effects, connects the pool checker to player events and fires test shots. A
 * sound and a test shot both run as sequences that wait before they look at the scene. A test shot
 * ties the end of the movement to the sleep of the particles, and their sleep handler hides the
 * effect, so the same object can be fired again.
 */
#include "client/effects/addons/SmallEffects.h"

#include "client/effects/play/EffectSystemLocator.h"
#include "client/effects/play/ParticleSystemController.h"
#include "client/effects/sound/SoundManager.h"
#include "client/frame/MsgDispatcher.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "engine/core/Instantiate.h"

namespace client {

// A cut-scene's stage is far from the local player. Its sounds are heard at full volume while it replaces the map.
static bool IsOnStage() {
    const Camera* map = MapCameraLocator::mainMapCamera();
    return map && !map->activeAndEnabled();
}

// An effect that is taken from its pool gets its position only after it has been enabled.
Sequence EffectSound::PlayInPlace() {
    co_await EndOfFrame();
    SoundManager* sounds = SoundManager::Instance();
    // Without a sound manager the loudness is 0, which keeps the next line from using the null
    // pointer. The value is worked out once and captured, so the loudness doesn't change if the
    // effect moves on.
    const float loudness = !sounds ? 0 : IsOnStage() ? 1 : sounds->ShareHeardFrom(transform().position());
    if (loudness > 0) sounds->PlayEffect(soundID, false, 0, 0, [loudness] { return loudness; });
}

void GameEffectPoolStateChecker::Start() {
    using Self = GameEffectPoolStateChecker;
    MsgDispatcher::AddEventListener(GlobalEventType::EVT_PLAYER_STATE_CHANGE, {this, &Self::OnPlayerStateChange});
    MsgDispatcher::AddEventListener(GlobalEventType::EVT_PLAYER_DESTORYED, {this, &Self::OnPlayerDestoryedEvent});
}
void GameEffectPoolStateChecker::OnDestroy() {
    using Self = GameEffectPoolStateChecker;
    // Each removal repeats the event and method that Start registered; keep the two lists in step.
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
    mEffectObject->SetVisible(true);  // it was hidden when the last shot ended
    mEffectObject->TestInit();
    ParticleSystemController* particles = mEffectObject->parSysCtrl();
    if (!particles) co_return;
    // These callbacks replace the default end of a movement, which would destroy the effect and
    // leave nothing to fire again.
    path->onTimeout = [particles](const Vec3&) { particles->Sleep(); };
    path->onCollision = [this, particles](const Vec3& pos) {
        if (HitEffect) Instantiate(HitEffect->sceneObject()).transform().SetPosition(pos);
        particles->Sleep();
    };
    particles->SleepHandler = [this](ParticleSystemController&) {
        if (mEffectObject) mEffectObject->SetVisible(false);
    };
    particles->Wakeup(-1, true);
    if (path->IsTracing()) path->SetTracing(EffectSystemLocator::world->EntityOn(pointB->sceneObject()));
    path->Speed = Speed;
    // Offset is in pointA's own space and turns with it. With pointA unturned and unscaled at (10,
    // 0, 0), an Offset of (0, 1, 0) starts the shot at (10, 1, 0).
    path->SetPositions(pointA->TransformPoint(Offset), pointB->position());
    path->Run();
}
void EffectTestComponent::RequestSleep() {
    if (mEffectObject) mEffectObject->RequestSleep(true);
}

}  // namespace client
