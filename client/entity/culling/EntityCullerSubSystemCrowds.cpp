// Limits how many of the visible creatures are drawn: the nearest ones, up to the numbers in the options. Pets are
// shown together with their owners.
#include "client/entity/culling/EntityCullManager.h"
#include "client/entity/culling/EntityCullerSubSystem.h"
#include "client/entity/world/EntityManager.h"

namespace client {

void EntityCullerSubSystem::CountStep(const Pass& pass) {
    int players = owner->cullManager().GetEntityMax("cull_player");
    int monsters = owner->cullManager().GetEntityMax("cull_monster");
    otherPlayerIDs.clear();
    for (const VisibleEntityInfo& each : m_VisibleEntityInfo) {
        Creature& creature = *each.target;
        bool shown = true;
        const bool isPlayer = creature.IsEntityOf(TYPE_OTHER_PLAYER);
        if (creature.enableDistanceEntityCountCull()) {
            if (isPlayer)
                shown = players-- > 0;
            else if (creature.IsEntityOf(TYPE_MONSTER) && EntityDefines::IsCommonMonsterUnsafe(creature))
                shown = monsters-- > 0;
        }
        EntityLODSettingData* level = pass.quality.GetEntityEffectQuality(creature.entityVisibleQualityType(),
                                                                          creature.distance2CameraSQ, shown ? 0 : 1);
        if (shown && isPlayer) otherPlayerIDs.push_back({creature.handle(), level});
        OnCullingGroupEventStateChange(creature, shown, level);
        if (shown) CheckSetHUDOccluded(pass, creature);
    }
}

void EntityCullerSubSystem::PetsStep(const Pass& pass) {
    std::sort(otherPlayerIDs.begin(), otherPlayerIDs.end(), [](auto& a, auto& b) { return a.handle < b.handle; });
    for (Creature* pet : m_Pets) {
        const int64_t master = pet->EntityAttr() ? pet->EntityAttr()->owner() : 0;
        auto found = std::lower_bound(otherPlayerIDs.begin(), otherPlayerIDs.end(), master,
                                      [](const ShownPlayer& each, int64_t handle) { return each.handle < handle; });
        if (found == otherPlayerIDs.end() || found->handle != master) {
            OnCullingGroupEventStateChange(*pet, false, EntityQualityConfigAsset::lowestLOD.get());
            continue;
        }
        const Vec3 place = pet->boundingSphere().xyz();
        pet->distance2CameraSQ = SqrDistance(pass.camera, place);
        pet->distance2PlayerSQ = SqrDistance(pass.center, place);
        OnCullingGroupEventStateChange(*pet, true, found->level);
    }
}

}  // namespace client
