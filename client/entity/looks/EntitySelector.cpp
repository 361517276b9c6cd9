/*
 * Keeps a marker at its target's position each frame and turns it with the camera. Once the target
 * is no longer valid, it switches itself off until the next SetTarget.
 */
#include "client/entity/looks/EntitySelector.h"

#include "client/frame/contracts/MapCameraLocator.h"
#include "client/scene/ground/GridMap.h"

namespace client {

void EntitySelector::SetTarget(std::shared_ptr<CreaturePtr> target) {
    // Null becomes the empty pointer, so LateUpdate and IsTarget can dereference TargetPtr
    // unchecked.
    TargetPtr = target ? std::move(target) : CreaturePtr::emptyptr();
    SetEnabled(true);
    if (TargetEffect) TargetEffect->OnRespawnFromSpawnPool();
}

void EntitySelector::LateUpdate() {
    const Camera* eye = MapCameraLocator::mainMapCamera();
    if (!eye) return;
    if (!TargetPtr->IsVaild()) {
        SetEnabled(false);
        if (TargetEffect) TargetEffect->OnDespawnToSpawnPool();
        return;
    }
    Transform& marker = transform();
    const Vec3 place = TargetPtr->cachedTransform()->position();
    marker.SetRotation(Quat::Euler(0, eye->transform().eulerAngles().y + AngleOffset, 0));
    marker.SetPosition(place + PositionOffset);
    Vec3 normal;
    // Must follow the yaw above, because the tilt starts from this frame's rotation.
    if (m_DetectGroundNormal && GridMap::Instance().DetectGroundNormal(place, normal))
        marker.SetRotation(Quat::FromTo(marker.up(), normal) * marker.rotation());
}

}  // namespace client
