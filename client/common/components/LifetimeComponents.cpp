#include "client/common/components/LifetimeComponents.h"

#include "engine/core/Time.h"

namespace client {

void GameObjectDelayDestroy::Update() {
    m_TimePassed += Time::delta();
    if (m_TimePassed >= delay) Destroy(sceneObject());
}

void DelayActiveObj::Init() {
    CancelInvoke();  // an earlier call of Init may have scheduled a change
    sceneObject().SetActive(IsInitActive);
    if (ActiveTime > 0 && !IsInitActive) Invoke("Show", ActiveTime);
    if (UnActiveTime > 0 && IsInitActive) Invoke("Hide", UnActiveTime);
}

void Accelerator::OnStart() {
    _passTime = 0;
    _curVelocity = StartVelocity;
    _interval = 1 / StartVelocity;
    _start = true;
}

void Accelerator::Update() {
    if (!_start || !isOn) return;
    _passTime += Time::delta();
    if (_passTime < _interval) return;
    action.Invoke();
    _curVelocity = std::min(_curVelocity + Acc * Time::delta(), Fastest);
    _interval = 1 / _curVelocity;
    _passTime = 0;
}

}  // namespace client
