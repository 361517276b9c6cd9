#include "client/entity/culling/EntityCullerSubSystem.h"

#include "client/entity/creature/Creature.h"
#include "client/entity/culling/CullModule.h"
#include "client/entity/culling/EntityCullManager.h"
#include "client/entity/looks/BodyOnItsWay.h"
#include "client/entity/looks/HUDModule.h"
#include "client/entity/settings/EntityConfig.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/GameFrame.h"
#include "client/frame/config/SceneDefault.h"
#include "client/render/DebugLines.h"
#include "client/render/ShownCamera.h"
#include "client/scene/camera/WallGuard.h"
#include "engine/core/Time.h"
#include "engine/physics/Physics.h"

namespace client {

void EntityCullerSubSystem::OnEnterEntityWorld(Creature& creature) {
    owner->cullManager().OnEnterEntityWorld(creature);
    creature.SetLifeCycleState(LifeCycleState::WaitingForFirstFrustumCulling);
}

void EntityCullerSubSystem::UpdateCullGroupState() {
    for (auto& [handle, creature] : owner->entities())
        if (creature) creature->UpdateVisibleState();
}

// ---- one pass over all creatures

void EntityCullerSubSystem::UpdateCullGroupShpere() {
    EntityConfig* config = EntityDefines::entityConfig();
    const EntityQualityConfigAsset* known = config ? config->entityQualityConfig() : nullptr;
    m_EntityTimePassed += Time::delta();
    if (!known || m_EntityTimePassed < known->entityCullInterval()) return;  // `known` is null during shutdown
    m_EntityTimePassed = 0;
    Creature* player = EntityManager::MainPlayer();
    const Camera* camera = GameFrame::mainCamera();
    if (owner->entities().empty() || !player || !camera) return;

    const EntityQualityConfigAsset& quality = *known;
    const Camera *shown = ShownCamera(), &eye = shown ? *shown : *camera;
    const Pass pass{quality,
                    camera->frustum(),
                    eye.frustum(),
                    eye.transform().position(),
                    CenterOfPass(*player, camera->transform().forward(), quality),
                    quality.GetEntityLODSettingData(0)->distanceFarest()};
    FrustumStep(pass);
    CountStep(pass);
    PetsStep(pass);
    if (quality.debugPlayerCenterCull) DebugLines::Circle(pass.center, std::sqrt(pass.farthest), Color::yellow);
}

Vec3 EntityCullerSubSystem::CenterOfPass(Creature& player, const Vec3& cameraForward,
                                         const EntityQualityConfigAsset& quality) {
    const float step = Time::delta() * quality.playerMovingAOCPosOffsetSpeed;
    const float ahead = player.IsRunningMoveCommand() ? quality.playerMovingAOCPosOffset : 0;
    playerMovingAOCPosOffset = MoveTowards(playerMovingAOCPosOffset, ahead, step);
    return player.GetPosition3D() + Vec3{cameraForward.x, 0, cameraForward.z}.normalized() * playerMovingAOCPosOffset;
}

bool EntityCullerSubSystem::Pass::Sees(const Vec4& sphere) const {
    const auto isInside = [&](const Plane& plane) { return plane.Distance(sphere.xyz()) >= -sphere.w; };
    return std::ranges::all_of(view.planes, isInside) || std::ranges::all_of(shown.planes, isInside);
}

// ---- frustum

void EntityCullerSubSystem::FrustumStep(const Pass& pass) {
    m_VisibleEntityInfo.clear();
    m_Pets.clear();
    for (auto& [handle, creature] : owner->entities()) {
        if (!creature || creature->isHiddenByLogic()) continue;
        // The creature is never culled, but its overhead display needs the distances for its size and transparency.
        if (creature->skipFrustumCull) {
            creature->distance2CameraSQ = SqrDistance(pass.camera, creature->GetPosition3D());
            creature->distance2PlayerSQ = SqrDistance(pass.center, creature->GetPosition3D());
            continue;
        }
        try {
            creature->OnBeginFrustumCulling();
            CheckFrustum(pass, *creature);
        } catch (const std::exception& e) {
            LogException(e, creature->Describe());
        }
    }
    std::sort(m_VisibleEntityInfo.begin(), m_VisibleEntityInfo.end(), [](auto& a, auto& b) {
        return a.sortWeight != b.sortWeight ? a.sortWeight < b.sortWeight : a.order < b.order;
    });
}

void EntityCullerSubSystem::CheckFrustum(const Pass& pass, Creature& creature) {
    const int kind = creature.entityType();
    if (kind == TYPE_MAIN_PLAYER) {
        creature.distance2PlayerSQ = 0;
        creature.distance2CameraSQ = SqrDistance(pass.center, pass.camera);
        return OnCullingGroupEventStateChange(creature, true, EntityQualityConfigAsset::mainPlayerLOD.get());
    }
    const bool isThere = creature.sceneObject().activeInHierarchy();  // creatures far from the player are inactive
    if (isThere && kind == TYPE_PET) return m_Pets.push_back(&creature);
    const Vec4 sphere = creature.boundingSphere();
    const float toPlayer = SqrDistance(pass.center, sphere.xyz());
    const bool isNear = kind == TYPE_PLAYER_PET || toPlayer < pass.farthest;
    if (!isThere || !isNear || !pass.Sees(sphere))
        return OnCullingGroupEventStateChange(creature, false, EntityQualityConfigAsset::outOfFrustumLOD.get());

    creature.distance2CameraSQ = SqrDistance(pass.camera, sphere.xyz());
    if (kind == TYPE_PLAYER_PET) {
        creature.distance2PlayerSQ = 0;
        return OnCullingGroupEventStateChange(creature, true, EntityQualityConfigAsset::mainPlayerLOD.get());
    }
    creature.distance2PlayerSQ = toPlayer;
    const float weight = creature.cullModule()->isCulled() ? pass.quality.culledEntityDistanceWeightScale : 1;
    m_VisibleEntityInfo.push_back({&creature, toPlayer * weight, m_VisibleEntityInfo.size()});
}

// ---- applying the result

// Applies the result of a culling pass to the creature. If the creature has only just become visible,
// OnFirstTimeBecomeVisible has no effect until the next pass.
void EntityCullerSubSystem::OnCullingGroupEventStateChange(Creature& creature, bool isVisible,
                                                           EntityLODSettingData* level) {
    if (isVisible) creature.OnFirstTimeBecomeVisible();
    creature.SetDistanceLOD(level);
    creature.SetCullGroupState(isVisible);
    if (auto* sign = creature.FindModule<HUDModule>()) sign->SetHUDCull(!isVisible || IsBodyOnItsWay(creature));
}

// Fades the overhead display while there is a wall between the camera and the creature.
void EntityCullerSubSystem::CheckSetHUDOccluded(const Pass& pass, Creature& creature) const {
    constexpr double delay = 0.1;
    const double now = Time::exactTime();
    double& lastCheck = creature.cullModule()->HUDOccludeCheckTime;
    if (now - lastCheck < delay) return;
    lastCheck = now;
    const Vec3 way = creature.GetPosition3D() - pass.camera;
    const float length = way.length() - 1;  // ignores walls within a metre of the creature
    const int walls = 1 << SceneDefault::LAYER_WALL | 1 << SceneDefault::LAYER_NAV;
    const Ray sight{pass.camera, way.normalized()};
    RaycastHit nearest;
    bool isHidden = length > 0 && Physics::Raycast(sight, length, nearest, walls);
    if (isHidden && !HidesWhatIsBehind(nearest.collider.get()))  // a hedge, but there may be a wall behind it
        isHidden = std::ranges::any_of(Physics::RaycastAll(sight, length, walls),
                                       [](const RaycastHit& hit) { return HidesWhatIsBehind(hit.collider.get()); });
    creature.sign().SetHUDOccluded(isHidden);
}

}  // namespace client
