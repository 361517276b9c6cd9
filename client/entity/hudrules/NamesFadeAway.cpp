// The name and the bar over somebody's head fade and shrink with his distance, and fade when a wall stands before him.
#include "client/entity/creature/Creature.h"
#include "client/entity/culling/EntityCullerSubSystem.h"
#include "client/frame/config/SceneDefault.h"
#include "engine/core/Time.h"
#include "engine/math/Scalar.h"
#include "engine/physics/Physics.h"

namespace client {

float EntityQualityConfigAsset::GetHUDProjectiveScale(float cameraDistanceSQR) const {
    return std::max(1 - Clamp01(cameraDistanceSQR / m_HUDProjectiveScaleDistanceSQR), m_HUDProjectiveMinScale);
}

float EntityQualityConfigAsset::GetHUDAlpha(float cameraDistanceSQR, float playerDistanceSQR) const {
    return m_HUDDistance2CameraCurve.Evaluate(cameraDistanceSQR / m_HUDDistance2CameraMaxSQR) *
           m_HUDDistance2PlayerCurve.Evaluate(playerDistanceSQR / m_HUDDistance2PlayerMaxSQR);
}

void EntityCullerSubSystem::CheckSetHUDOccluded(const Pass& pass, Creature& creature) const {
    constexpr double delay = 0.1;
    const double now = Time::exactTime();
    if (now - creature.HUDOccludeCheckTime < delay) return;
    creature.HUDOccludeCheckTime = now;
    const Vec3 way = creature.GetPosition3D() - pass.camera;
    const float length = way.length() - 1;  // what stands close before it doesn't count
    const int walls = 1 << SceneDefault::LAYER_WALL | 1 << SceneDefault::LAYER_NAV;
    RaycastHit hit;
    creature.SetHUDOccluded(length > 0 && Physics::Raycast({pass.camera, way.normalized()}, length, hit, walls));
}

}  // namespace client
