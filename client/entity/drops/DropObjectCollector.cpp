// Automatic pickup: picks up the nearest drop in range whose type and colour the player has chosen.
#include "client/entity/drops/DropObjectCollector.h"
#include "client/entity/drops/DropObjectControl.h"
#include "client/entity/drops/DropObjectInterface.h"
#include "client/entity/world/EntityManager.h"
#include "client/tables/Language.h"
#include "engine/core/Time.h"
#include "engine/text/Format.h"

namespace client {

void DropObjectCollector::Awake() {
    m_Owner = GetComponent<Creature>();
}

bool DropObjectCollector::IsCollectCooldown() const {
    return Time::exactUnscaledTime() - m_LastPickupTimeStamp >= m_CollectCooldown;
}

void DropObjectCollector::Update() {
    const EntityManager* world = EntityManager::Instance();
    if (!m_Owner || m_Owner->IsDead() || !world || world->dropObjectCount() < 1 || !IsCollectCooldown()) return;
    DropObject* drop = nullptr;
    if (ClosestDropObject(drop)) PickupDropObject(*drop);
}

bool DropObjectCollector::ClosestDropObject(DropObject*& best) const {
    using Drops = DropObjectInterface;
    best = nullptr;
    float bestSqr = std::numeric_limits<float>::max(), shortestWait = bestSqr;
    bool ownedNear = false;
    for (const auto& [handle, creature] : EntityManager::Instance()->entities()) {
        auto* drop =
            creature && creature->IsEntityOf(TYPE_DROPBAG) ? dynamic_cast<DropObject*>(creature.get()) : nullptr;
        if (!drop || !Drops::CheckAutoPickupSetting(drop->dropType, drop->dropColor)) continue;
        const DropObject::PickupResult result = drop->CheckPickup();
        const float away = m_Owner->Distance2DSqr(*drop);
        if (result == DropObject::BagIsFull) {
            Drops::NotifyPickupFailedMessage(Language::Translate("背包已经满了无法拾取，请清理背包"));
            best = nullptr;
            return false;
        }
        if (result == DropObject::Succsess && away < bestSqr && away <= drop->pickupSqrRange) {
            best = drop;
            bestSqr = away;
        }
        if (result == DropObject::InTimeOfOwnership && away <= Drops::minSqrDistNotifyInTimeOfOwnership) {
            ownedNear = true;
            shortestWait = std::min(shortestWait, drop->remainingTimeToPickup());
        }
    }
    if (!best && ownedNear)
        Drops::NotifyPickupFailedMessage(
            FormatText(Language::Translate("该掉落属于其他玩家，{0}秒后可拾取"), int(shortestWait)));
    return best != nullptr;
}

// Asks the server to pick up the drop. The drop can't be selected for a second, so that it isn't requested twice.
void DropObjectCollector::PickupDropObject(DropObject& drop) {
    m_LastPickupTimeStamp = Time::exactUnscaledTime();
    m_CollectCooldown = drop.pickupCooldown;
    drop.SetSelectableWithLogic(true);
    drop.TemporaryDisableSelection(1);
    DropObjectControl::ReqPickupDropObject(drop.handle());
}

}  // namespace client
