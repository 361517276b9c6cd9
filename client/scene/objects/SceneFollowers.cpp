#include "client/scene/objects/SceneFollowers.h"

#include "client/frame/contracts/LocalPlayer.h"
#include "client/scene/ground/GridMap.h"

namespace client {

void GroundDetection::LateUpdate() {
    if (!m_EnableUpdate) return;
    Vec3 at = transform().position();
    if (detectMode == DetectMode::DetectPos) {
        const Vec3 local = transform().localPosition();
        if (placed_ == local)
            at = at - shift_;
        else if (placed_ && placed_->y == local.y)  // somebody has moved it, but only horizontally
            at.y -= shift_.y;
        float height = at.y;
        GridMap::Instance().DetectGround(at.x, at.z, height);
        transform().SetPosition(Vec3{at.x, height, at.z} + offset);
        shift_ = offset;
        placed_ = transform().localPosition();
    } else if (detectMode == DetectMode::DetectNormal) {
        Vec3 normal;
        if (GridMap::Instance().DetectGroundNormal(at, normal))
            transform().SetRotation(Quat::FromTo(transform().up(), normal) * transform().rotation());
    }
}

void PlayerPositionSync::LateUpdate() {
    const Transform* hero = LocalPlayer::transform();
    if (!hero) return;
    const Vec3 to = hero->position(), at = transform().position();
    transform().SetPosition({syncX ? to.x : at.x, syncY ? to.y : at.y, syncZ ? to.z : at.z});
}

void SceneLoadAction::ActiveWhenLoad() {
    for (const Ref<SceneObject>& object : std::vector(gameObjectArray))
        if (object) object->SetActive(true);
}

}  // namespace client
