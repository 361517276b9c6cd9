#include "client/render/terrain/BillboardConstraintLateUpdate.h"

#include "client/render/R4OSystem.h"
#include "client/render/ShownCamera.h"
#include "engine/core/Time.h"

namespace client {

void BillboardConstraintLateUpdate::LateUpdate() {
    if (useMapCamera) {
        Camera* camera = ShownCamera();
        target = camera ? &camera->transform() : nullptr;
    }
    if (!target) return;
    const Quat now = transform().rotation(), wanted = Wanted();
    const float angle = Angle(now, wanted);
    const bool turns = lookAtSpeed > 0 && angle > 0;
    transform().SetRotation(turns ? Slerp(now, wanted, std::min(1.0f, Time::delta() * lookAtSpeed / angle)) : wanted);
}

Quat BillboardConstraintLateUpdate::Wanted() const {
    Vec3 back = target->rotation() * -Vec3::forward;
    if (!vertical) back.y = 0;
    const Quat look = Quat::LookRotation(back, vertical ? target->rotation() * Vec3::up : Vec3::up);
    return look * Quat::LookRotation(pointAxis, upAxis).inverse();
}

void R4OGameObjectLookAt::Update() {
    if (Transform* root = R4OSupportSystem::targetMapCameraTransform()) transform().LookAt(root->position());
}

}  // namespace client
