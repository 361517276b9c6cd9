#include "client/common/components/TransformHook.h"

#include "engine/core/Time.h"

namespace client {

void TransformHook::SetTargetNode(Transform* node) {
    if (node == m_TargetNode.get()) return;
    if (node && m_TargetNode.everSet()) OnLostTarget(LostTargetFlag::Change);
    m_TargetNode = node;
    isStillIt = nullptr;
    if (node) OnSetTarget();
}

void TransformHook::OnSetTarget() {
    m_TranslateSpeedRatio = m_RotationSpeedRatio = 1;
    m_DelayTimePass = 0;
    m_HasHook = false;
    if (translateSpeed < 0 && rotationSpeed < 0) OnFinishHookLerpStep();
}

void TransformHook::Carry() {
    m_TargetNode->SetPosition(transform().position());
    m_TargetNode->SetRotation(transform().rotation());
}

void TransformHook::OnFinishHookLerpStep() {
    m_HasHook = true;
    Carry();
    if (auto callback = std::exchange(onHookCallback, nullptr)) callback(transform(), *m_TargetNode);
}

void TransformHook::OnLostTarget(LostTargetFlag flag) {
    m_TargetNode = nullptr;
    isStillIt = nullptr;
    int id = std::exchange(targetNodeID, 0);
    if (auto callback = std::exchange(onLostCallback, nullptr)) callback(id, flag);
}

void TransformHook::OnUpdate() {
    // A target that was returned to its pool counts as lost, too.
    if (!m_TargetNode || !m_TargetNode->sceneObject().activeSelf() || (isStillIt && !isStillIt()))
        return OnLostTarget(LostTargetFlag::Lost);
    const float dt = Time::delta();
    m_DelayTimePass += dt;
    if (m_DelayTimePass < delay) return;
    if (m_HasHook) return Carry();

    m_TranslateSpeedRatio += dt * translateSpeedUpRatio;
    m_RotationSpeedRatio += dt * rotationSpeedUpRatio;
    const Vec3 position = transform().position();
    const Quat rotation = transform().rotation();
    m_TargetNode->SetPosition(MoveTowards(m_TargetNode->position(), position + rotation * translateOffset,
                                          dt * m_TranslateSpeedRatio * translateSpeed));
    m_TargetNode->SetRotation(
        RotateTowards(m_TargetNode->rotation(), rotation, dt * m_RotationSpeedRatio * rotationSpeed));
    if (SqrDistance(position, m_TargetNode->position()) < 0.01f) OnFinishHookLerpStep();
}

}  // namespace client
