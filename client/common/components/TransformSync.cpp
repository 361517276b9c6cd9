#include "client/common/components/TransformSync.h"

namespace client {

void TransformSync::Awake() {
    if (!m_Target) m_Target = &transform();
}

void TransformSync::Update() {
    if (m_UpdateMode == UpdateMode::Update) UpdateTransform(m_Source.get());
}

void TransformSync::LateUpdate() {
    if (m_UpdateMode == UpdateMode::LateUpdate) UpdateTransform(m_Source.get());
}

void TransformSync::UpdateTransform(Transform* sourceTransform) {
    if (m_SafeMode && (!sourceTransform || !m_Target)) {
        SetEnabled(false);
        if (!resetPositionWhenLostTarget || !m_Target) return;
        m_Target->SetLocalRotation(Quat::identity);
        m_Target->SetLocalPosition(offset);
        return;
    }
    runtimeSource = sourceTransform;
    m_Target->SetPosition(runtimeSource->position() + offset);
    if (!syncRotation) return;
    Quat rotation = runtimeSource->rotation();
    m_Target->SetRotation(syncRotationMode == SyncRotationMode::Y ? Quat::Euler(0, rotation.euler().y, 0) : rotation);
}

void TransformSyncOther::Awake() {
    if (!m_Target) m_Target = &transform();
}

void TransformSyncOther::LateUpdate() {
    if (m_SafeMode && (!m_Target || !m_Source)) return SetEnabled(false);
    m_Target->SetPosition(m_Source->position());
    m_Target->SetRotation(m_Source->rotation());
}

void TransformReparent::Awake() {
    Transform& target = m_Target ? *m_Target : transform();
    target.SetParent(m_Parent.get(), worldPositionStays ? Placement::World : Placement::Local);
}

}  // namespace client
