// Decides which creatures are drawn and at which level of detail. About thirty times a second it checks each creature:
// whether it is in view, near enough, and among the nearest players or monsters, up to the numbers that scripts allow.
// Pets are shown or hidden with their owners. It also detects overhead displays that are hidden by walls.
//
// Distances are measured from a point ahead of a walking player, so that creatures in that direction appear in time.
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

    // Makes all creatures apply their hide reasons again.
    void UpdateCullGroupState();

private:
    struct VisibleEntityInfo {
        Creature* target;
        float sortWeight;  // squared distance, scaled for culled creatures so that they must come clearly nearer to
                           // replace a shown one
        size_t order;      // keeps the order of creatures at equal distance
    };
    struct Pass {
        const EntityQualityConfigAsset& quality;
        Frustum view, shown;  // of the map's camera, and of the one that the player sees, as in a cut-scene
        Vec3 camera, center;  // `camera`: position of the one that the player sees
        float farthest;       // squared distance beyond which creatures are hidden
        bool Sees(const Vec4& sphere) const;
    };
    struct ShownPlayer {
        int64_t handle;
        EntityLODSettingData* level;
    };

    void UpdateCullGroupShpere();
    // Returns the point from which distances are measured: ahead of the player while it walks.
    Vec3 CenterOfPass(Creature& player, const Vec3& cameraForward, const EntityQualityConfigAsset& quality);
    void FrustumStep(const Pass& pass);
    void CheckFrustum(const Pass& pass, Creature& creature);
    void CountStep(const Pass& pass);
    void PetsStep(const Pass& pass);
    void CheckSetHUDOccluded(const Pass& pass, Creature& creature) const;
    static void OnCullingGroupEventStateChange(Creature& creature, bool isVisible, EntityLODSettingData* level);

    // These are members only so that each pass reuses their memory.
    std::vector<VisibleEntityInfo> m_VisibleEntityInfo;
    std::vector<Creature*> m_Pets;
    std::vector<ShownPlayer> otherPlayerIDs;
    float m_EntityTimePassed = 0, playerMovingAOCPosOffset = 0;
};

}  // namespace client
