#include "client/actor/animation/EnvironmentDrivenAnimator.h"

#include "engine/animation/Animator.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

namespace client {

EnvironmentDrivenAnimatorAsset::Surfaces EnvironmentDrivenAnimatorAsset::Below(const Vec3& position) const {
    Surfaces found;
    std::array<RaycastHit, 8> hits;
    const Ray down{position + Vec3{0, m_RaycastOriginYOffset, 0}, {0, -1, 0}};
    const int count = Physics::RaycastInto(down, m_RaycastDistance, hits, m_WaterSurfaceLayers | m_GroundSurfaceLayers);
    for (const RaycastHit& hit : std::span(hits).first(size_t(count))) {  // sorted from far to near
        const bool isWater = m_WaterSurfaceLayers >> hit.collider->sceneObject().layer() & 1;
        (isWater ? found.water : found.ground) = {true, hit.point.y};
    }
    return found;
}

void EnvironmentDrivenAnimatorBriskBehaviourTarget::SetEnvironmentDrivenAnimatorFloat(float, float height) {
    if (auto* animator = GetComponent<Animator>()) animator->SetFloat("fHeightOfPlane", height);
}

void EnvironmentDrivenAnimatorBriskBehaviour::LateUpdate() {
    if (!m_EnvironmentDrivenAnimatorAsset) return;
    const auto [water, ground] = m_EnvironmentDrivenAnimatorAsset->Below(transform().position());
    if (ground.hitted || water.hitted) m_LastSurfacePlaneHeight = ground.hitted ? ground.height : water.height;
    const bool onWater = water.hitted && (!ground.hitted || water.height >= ground.height);
    const float surface = onWater ? water.height : m_LastSurfacePlaneHeight;
    float height = std::clamp(transform().position().y - surface, -2.0f, 2.0f);
    if (!water.hitted) height = std::abs(height);
    if (auto* target = sceneObject().GetComponent<IEnvironmentDrivenAnimatorBriskBehaviourTarget>())
        target->SetEnvironmentDrivenAnimatorFloat(STATE_NONE, height);
}

void EnvironmentDrivenAnimatorBriskBehaviour::SyncPos(Transform& transform) const {
    const Vec3 place = transform.position();
    transform.SetPosition({place.x, m_LastSurfacePlaneHeight, place.z});
}

}  // namespace client
