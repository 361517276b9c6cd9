// Decides which creatures are drawn, and at which level of detail. Some thirty times a second it asks of each: does the
// camera see it, is it near enough, and is it among the nearest players or monsters, as many as scripts allow? Pets go
// with their owners. Signs behind walls are told, too.
//
// It measures from a point that runs ahead of a walking player, so that those he walks toward are there in time.
#pragma once

#include "client/entity/subsystems/ISubSystem.h"
#include "client/render/quality/EntityQuality.h"
#include "engine/math/Shapes.h"

namespace client {

class EntityCullerSubSystem : public SubSystemBase, public EntitySystem::SubSystem::ILateUpdateEvent {
public:
    void OnEnterEntityWorld(Creature& creature) override;
    void OnRemoveEntity(int64_t handle, float delay, bool isClearing) override {}
    void OnKillAllEntities() override {}
    void OnLateUpdate() override { UpdateCullGroupShpere(); }

    // Everybody applies what hides them anew.
    void UpdateCullGroupState();

private:
    struct VisibleEntityInfo {
        Creature* target;
        float sortWeight;  // squared distance; one that is culled has to come clearly nearer than one that is shown
        size_t order;      // equals stay as they came
    };
    struct Pass {
        const EntityQualityConfigAsset& quality;
        Frustum view;
        Vec3 camera, center;
        float farthest;  // squared
        bool Sees(const Vec4& sphere) const;
    };
    struct ShownPlayer {
        int64_t handle;
        EntityLODSettingData* level;
    };

    void UpdateCullGroupShpere();
    // Where the player will be soon.
    Vec3 CenterOfPass(Creature& player, const Vec3& cameraForward, const EntityQualityConfigAsset& quality);
    void FrustumStep(const Pass& pass);
    void CheckFrustum(const Pass& pass, Creature& creature);
    void CountStep(const Pass& pass);
    void PetsStep(const Pass& pass);
    void CheckSetHUDOccluded(const Pass& pass, Creature& creature) const;
    static void OnCullingGroupEventStateChange(Creature& creature, bool isVisible, EntityLODSettingData* level);

    // Kept between passes for their room.
    std::vector<VisibleEntityInfo> m_VisibleEntityInfo;
    std::vector<Creature*> m_Pets;
    std::vector<ShownPlayer> otherPlayerIDs;
    float m_EntityTimePassed = 0, playerMovingAOCPosOffset = 0;
};

}  // namespace client
