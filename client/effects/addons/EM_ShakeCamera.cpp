#include "client/effects/addons/EM_ShakeCamera.h"

#include "engine/core/Time.h"
#include "engine/math/Random.h"

namespace client {

static Camera* CameraFor(const Component& effect, const Ref<Camera>& chosen) {
    if (chosen) return chosen.get();
    Camera* own = effect.GetComponent<Camera>();
    return own ? own : Camera::main();
}

void EM_ShakeCamera::Awake() {
    isOnInTemplate_ = enabled();
    SetEnabled(false);
}

void EM_ShakeCamera::OnEnable() {
    if (!shakeOnce) {
        end = false;
        time = _time = 0;
    }
    targetCamera = CameraFor(*this, targetCamera);
}

void EM_ShakeCamera::Update() {
    if (!targetCamera || end) return;
    time += Time::delta();
    if (time < StartTime) return;
    _time += Time::delta();
    const float range = shakeRange / 1000;
    const float x = range * Random::Shared().Range(-1.0f, 1.0f), y = range * Random::Shared().Range(-1.0f, 1.0f);
    targetCamera->viewport = {x, y, 1, 1};
    if (_time >= shakeTime) End();
}

void EM_ShakeCamera::End() {
    const bool shaken = _time > 0 && !end;
    end = end || shaken;
    if (shaken && targetCamera) targetCamera->viewport = {0, 0, 1, 1};
}

void EM_ShakeCameraDOTween::OnEnable() {
    Camera* camera = CameraFor(*this, targetCamera);
    if (!camera) return;
    const auto channel =
        shakeMode == ShakeMode::Position ? Tweens::Channel::LocalPosition : Tweens::Channel::LocalRotation;
    m_Tweener =
        Tweens::Shake(camera->transform(), channel, Vec3::one * strength, duration, vibrato, randomness, fadeOut);
    if (delay > 0) m_Tweener.SetDelay(delay);
}

}  // namespace client
