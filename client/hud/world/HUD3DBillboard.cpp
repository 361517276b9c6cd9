#include "client/hud/world/HUD3DBillboard.h"

#include "client/render/ShownCamera.h"
#include "engine/core/Time.h"

namespace client {

Quat HUD3DBillboardForm::GetUserLookRotation(const Quat& lookRot) const {
    return lookRot * Quat::LookRotation(pointAxis, upAxis).inverse();
}
Quat HUD3DBillboardForm::Facing(const Quat& viewer) const {
    const Vec3 back = viewer * Vec3{0, 0, -1};
    const Vec3 forward{back.x, vertical ? back.y : 0, back.z};
    return GetUserLookRotation(Quat::LookRotation(forward, vertical ? viewer * Vec3::up : Vec3::up));
}
float HUD3DBillboardForm::ScaleAt(float distance) const {
    return std::max(std::min(distance / ScaleDistance, ScaleMax), ScaleMin);
}
Vec3 HUD3DBillboardForm::PlaceAt(float distance) const {
    const float way = distance / PosYMaxDistance;
    return {0, PosYMin + (PosYMax - PosYMin) * (way > 0 ? std::min(way, 1.0f) : 0), 0};
}

float HUD3DBillboardLateUpdateModule::OnLateUpdate(const Camera& camera, Transform& billboard,
                                                   float hudMaxScale) const {
    const Transform& eye = camera.transform();
    const float depth = camera.WorldToScreen(billboard.position()).z;
    billboard.SetRotation(Facing(eye.rotation()));
    billboard.SetLocalScale(Vec3::one * (ScaleAt(depth) * hudMaxScale));
    billboard.SetLocalPosition(PlaceAt(depth));
    return Distance(eye.position(), billboard.position());
}

void HUD3DBillboardConstraintLateUpdate::LateUpdate() {
    if (useMapCamera) {
        Camera* camera = ShownCamera();
        if (!camera) return;
        target = &camera->transform();
    }
    if (!target) return;
    const Quat wanted = Facing(target->rotation());
    Transform& own = transform();
    own.SetRotation(lookAtSpeed > 0 ? RotateTowards(own.rotation(), wanted, lookAtSpeed * Time::delta()) : wanted);
    const float distance = Distance(target->position(), own.position());
    own.SetLocalScale(Vec3::one * ScaleAt(distance));
    own.SetLocalPosition(PlaceAt(distance));
}

}  // namespace client
