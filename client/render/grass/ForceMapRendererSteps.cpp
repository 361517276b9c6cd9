// What bends the grass: every footstep with its trail, or, more cheaply, only the local player.
#include "client/render/grass/ForceMapRenderer.h"

namespace client {

// Moves the trail with the object. Another map has its own force map, so the trail starts again there.
void ForceDataSource::Update() {
    ForceMapRenderer* map = ForceMapRenderer::instance();
    if (map_.get() != map || !m_ForceData) {
        OnDisable();
        map_ = map;
        if (map) m_ForceData = map->GetForceData(ForceDataType::Footstep, m_ForceTailLife);
    }
    if (m_ForceData) m_ForceData->UpdatePosition(transform().position());
}
void ForceDataSource::OnDisable() {
    if (auto data = std::exchange(m_ForceData, nullptr)) data->Recycle();
}

void ForceDataTarget::SetTarget(Transform* target) {
    target_ = target;
    if (IForceDataTarget* latest = forceDataTarget.get().get()) latest->SetTarget(target);
}
void ForceDataTarget::Choose(const Ref<IForceDataTarget>& latest) {
    static auto& keyword = *new GlobalShaderValues;
    keyword.Release();
    if (!latest) return;
    keyword.SetKeyword(latest->keyword(), true);
    if (target_) latest->SetTarget(target_.get());
}

void ForcePointBehaviour::OnDisable() {
    values_.Release();
    bends_.End();
}
void ForcePointBehaviour::LateUpdate() {
    static const int radius = PropertyId("_ForceSrcCenterRadius"), center = PropertyId("_ForceSrcCenter");
    if (!m_Target) return;
    const Vec3 place = m_Target->position();
    values_.SetFloat(radius, m_ForceSrcCenterRadius);
    values_.SetVector(center, {place.x, place.y, place.z, 0});
}

}  // namespace client
