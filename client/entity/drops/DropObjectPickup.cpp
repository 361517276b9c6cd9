// Decides when, and from which distance, a drop may be picked up.
#include "client/entity/creature/EntityRecord.h"
#include "client/entity/drops/DropObject.h"
#include "client/entity/drops/DropObjectInterface.h"
#include "client/entity/models/MonsterModel.h"
#include "client/scene/SceneModel.h"
#include "engine/core/Time.h"

namespace client {

// Sets the range and the cooldown for picking up the drop: from the monster's row, or else from the map's row.
void DropObject::InitPickupProperty() {
    using Drops = DropObjectInterface;
    m_BagId = m_ItemLookup ? m_ItemLookup->bagID : 0;
    const int from = RecordOf(*this).drop_monster_id();
    const monsterconfig* monster = from >= 1 ? MonsterModel::Instance().GetMonster(from) : nullptr;
    const sceneconfig* scene = SceneModel::Instance().GetCurrentSceneConfig();
    const auto value = [](int own, int maps, int usual, int least) {
        const int found = own != 0 ? own : maps;
        return float(found == 0 ? usual : std::max(found, least));
    };
    pickupRange = value(monster ? monster->lootRange : 0, scene ? scene->lootRange : 0, Drops::defaultPickupRange,
                        Drops::minPickupRange) *
                  EntityDefines::CMETER_TO_METER;
    pickupSqrRange = pickupRange * pickupRange;
    pickupCooldown = value(monster ? monster->lootCD : 0, scene ? scene->lootCD : 0, Drops::defaultPickupCoolDown,
                           Drops::minPickupCoolDown) *
                     EntityDefines::MSEC_TO_SEC;
}

float DropObject::remainingTimeToPickup() const {
    return std::max(float(m_DropTime + RecordOf(*this).drop_timeout() - Time::exactUnscaledTime()), 0.0f);
}

DropObject::PickupResult DropObject::CheckPickup() const {
    if (!IsSelectable()) return SendingPickupRequest;
    if (RecordOf(*this).drop_timeout() != 0 && remainingTimeToPickup() > 0) return InTimeOfOwnership;
    if (m_IsMoneyDrop) return Succsess;
    const sceneconfig* scene = SceneModel::Instance().GetCurrentSceneConfig();
    return scene && scene->field && DropObjectInterface::IsBagFull(m_BagId) ? BagIsFull : Succsess;
}

}  // namespace client
