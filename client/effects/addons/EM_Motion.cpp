#include "client/effects/addons/EM_Motion.h"

#include "client/frame/GameFrame.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"

namespace client {

void EM_AttachNodeToMapCamera::LateUpdate() {
    Camera* camera = GameFrame::mainMapCamera();
    if (!camera) return;
    transform().SetPosition(camera->transform().position());
    transform().SetRotation(camera->transform().rotation());
}

void EM_RotateThis::Update() {
    const Vec3 turn = Vec3{rotationSpeedX, rotationSpeedY, rotationSpeedZ} * Time::delta();
    transform().SetLocalRotation(transform().localRotation() * Quat::Euler(turn));
}

// ---- EM_DelayEnable

Sequence EM_DelayEnable::EnableLater() {
    co_await Seconds(m_DelayEnableWaitDuration);
    for (const Ref<Component>& each : m_BehaviourArray)
        if (each) each->SetEnabled(true);
}
void EM_DelayEnable::OnDisable() {
    StopAllSequences();
    if (!m_DisableBehaviourArrayWhenOnDisable) return;
    for (const Ref<Component>& each : m_BehaviourArray)
        if (each) each->SetEnabled(false);
}

}  // namespace client
