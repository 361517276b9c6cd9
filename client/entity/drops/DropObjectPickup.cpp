// When a drop may be picked up, and from how far.
#include "client/entity/creature/EntityRecord.h"
#include "client/entity/drops/ClientEntityManager.h"
#include "client/entity/drops/DropObject.h"
#include "client/entity/drops/DropObjectInterface.h"
#include "client/entity/models/MonsterModel.h"
#include "client/entity/world/EntityManager.h"
#include "client/scene/MapHelper.h"
#include "client/scene/SceneModel.h"
#include "engine/core/Time.h"
#include "engine/math/Random.h"

namespace client {

// The monster's own values go before the map's.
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

// ---- the drop's part
bool DropObject::JoinMonsterGroup() {
    static const std::set<int> s_MonsterEntityTypes{TYPE_HUMAN_MONSTER, TYPE_MONSTER};
    const int from = RecordOf(*this).drop_monster_id();
    const monsterconfig* row = from >= 1 ? MonsterModel::Instance().GetMonster(from) : nullptr;
    EntityManager* world = EntityManager::Instance();
    const Creature* monster =
        row && row->dropDelay > 0 && world ? world->FindEntityTypeID(from, s_MonsterEntityTypes) : nullptr;
    if (!monster) return false;
    SetSelectableWithLogic(false);
    ClientEntityManager::Of(*world).AddMonsterDropGroup(monster->handle(), monster->GetPosition3D(),
                                                        float(row->volume * 2 - 1) * 0.5f,
                                                        float(row->dropDelay) * EntityDefines::MSEC_TO_SEC, handle());
    return true;
}

void DropObject::DoMonsterDrop(const Vec3& position, const Vec3& offset) {
    SetSelectableWithLogic(true);
    Vec3 target = position + offset;
    if (!MapHelper::CanMoveByGridMap(target.x, target.z)) {
        const auto aside = [] { return Random::Shared().Range(-0.45f, 0.45f); };
        target = position + Vec3{aside(), aside(), aside()};
    }
    SetLocationXZ(position.x, position.z);
    DetectGround(target.x, target.z, target.y);  // it lies still then, and finds no ground by itself
    StartMoveTween(target, Ease(DropObjectInterface::monsterDropGroupEase),
                   DropObjectInterface::monsterDropGroupMoveSpeed, true);
}

}  // namespace client
