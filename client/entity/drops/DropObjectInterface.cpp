#include "client/entity/drops/DropObjectInterface.h"

#include "client/entity/drops/ClientEntityManager.h"
#include "client/entity/drops/DropObjectCollector.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/contracts/PlayerNotices.h"
#include "engine/core/Time.h"

namespace client {

// ---- word to the scripts

void DropObjectInterface::SetOnDropObjectPickupCallback(Answer okcb, Answer errcb) {
    onDropObjectPickupSuccess = std::move(okcb);
    onDropObjectPickupError = std::move(errcb);
}
void DropObjectInterface::SetOnUpdateLuaDropInfoCallback(Delegate<void(const std::vector<int>&)> callback) {
    onUpdateLuaDropInfoCallback = std::move(callback);
}
void DropObjectInterface::SetClientDropToBagBtnCallback(Delegate<void(float, float, float)> callback) {
    onClientDropToBagBtnCallback = std::move(callback);
}
void DropObjectInterface::SetDropHUDNameCallBack(Delegate<std::optional<std::string>(int, int, int)> callback) {
    getDropHUDNameCallBack = std::move(callback);
}
std::optional<std::string> DropObjectInterface::GetDropHUDName(int awardType, int awardID, int count) {
    return getDropHUDNameCallBack ? getDropHUDNameCallBack(awardType, awardID, count) : std::nullopt;
}

// ---- full bags

bool DropObjectInterface::IsBagFull(int bagId) {
    auto bag = s_BagStateDict.find(bagId);
    return bag != s_BagStateDict.end() && bag->second;
}

// ---- who picks up

static Creature* Find(int64_t handle) {
    return EntityManager::Instance() ? EntityManager::Instance()->FindEntity(handle) : nullptr;
}

void DropObjectInterface::Create_DropObjectCollector(int64_t handler) {
    Creature* creature = Find(handler);
    if (creature && !creature->GetComponent<DropObjectCollector>())
        creature->sceneObject().AddComponent<DropObjectCollector>();
}
void DropObjectInterface::Enable_DropObjectCollector(int64_t handler, bool enable) {
    Creature* creature = Find(handler);
    if (auto* collector = creature ? creature->GetComponent<DropObjectCollector>() : nullptr)
        collector->SetEnabled(enable);
}

void DropObjectInterface::NotifyPickupFailedMessage(const std::string& msg) {
    const double now = Time::exactUnscaledTime();
    if (s_LastNotifyTimeStamp > 0 && now - s_LastNotifyTimeStamp < notifyMsgTimeInterval) return;
    s_LastNotifyTimeStamp = now;
    PlayerNotices::SendPlayerNotify(msg);
}

// ---- how they fall and fly

void DropObjectInterface::SetDropObjectBallistic(const std::string& movement, float speed) {
    dropObjectBallisticMovement = movement;
    dropObjectBallisticMovementSpeed = speed;
}
void DropObjectInterface::SetMonsterDropAnimation(int ease, float speed) {
    monsterDropGroupEase = ease;
    monsterDropGroupMoveSpeed = speed;
}

void DropObjectInterface::ClearClientDropEvent() {
    if (EntityManager* world = EntityManager::Instance()) ClientEntityManager::Of(*world).ClearClientDropEvent();
}

}  // namespace client
