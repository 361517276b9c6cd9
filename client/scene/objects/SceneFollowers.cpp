#include "client/scene/objects/SceneFollowers.h"

#include "client/frame/contracts/LocalPlayer.h"
#include "client/scene/ground/GridMap.h"

namespace client {

void GroundDetection::LateUpdate() {
    if (!m_EnableUpdate) return;
    Vec3 at = transform().position();
    if (detectMode == DetectMode::DetectPos) {
        const Transform* parent = transform().parent();
        const Vec3 left = parent ? parent->TransformPoint(placed_) : placed_;
        constexpr float moved = 1e-3f;  // metres; smaller differences come from rounding
        for (int axis = 0; axis < 3; ++axis)
            if (std::fabs(at[axis] - left[axis]) < moved) at[axis] -= shift_[axis];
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
