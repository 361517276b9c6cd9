#include "client/entity/drops/DropObjectInterface.h"

#include "client/effects/flight/EffectMoves.h"
#include "client/effects/play/EffectObject.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/entity/control/FindCreature.h"
#include "client/entity/drops/ClientEntityManager.h"
#include "client/entity/drops/DropObject.h"
#include "client/entity/drops/DropObjectCollector.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/config/OptionInterface.h"
#include "client/frame/contracts/PlayerNotices.h"
#include "engine/core/Time.h"

namespace client {

// ---- notifying the scripts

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

// ---- full bags and automatic pickup

bool DropObjectInterface::IsBagFull(int bagId) {
    auto bag = s_BagStateDict.find(bagId);
    return bag != s_BagStateDict.end() && bag->second;
}

static int BitOf(int color) {
    return int(1u << (uint32_t(color) % 32));
}

void DropObjectInterface::SetAutoPickupSetting(int dropType, int color, bool value) {
    int& mask = s_AutoPickupSetting[dropType];
    mask = value ? mask | BitOf(color) : mask & ~BitOf(color);
}

void DropObjectInterface::SetAutoPickupSettingWithAllColor(int dropType, bool value) {
    s_AutoPickupSetting[dropType] = value ? 0x7FFFFFFF : 0;
}

bool DropObjectInterface::CheckAutoPickupSetting(int dropType, int color) {
    auto mask = s_AutoPickupSetting.find(dropType);
    return mask != s_AutoPickupSetting.end() && (mask->second & BitOf(color)) != 0;
}

// ---- collectors

void DropObjectInterface::Create_DropObjectCollector(int64_t handler) {
    Creature* creature = FindCreature(handler);
    if (creature && !creature->GetComponent<DropObjectCollector>())
        creature->sceneObject().AddComponent<DropObjectCollector>();
}
void DropObjectInterface::Enable_DropObjectCollector(int64_t handler, bool enable) {
    Creature* creature = FindCreature(handler);
    if (auto* collector = creature ? creature->GetComponent<DropObjectCollector>() : nullptr)
        collector->SetEnabled(enable);
}

void DropObjectInterface::NotifyPickupFailedMessage(const std::string& msg) {
    const double now = Time::exactUnscaledTime();
    if (s_LastNotifyTimeStamp > 0 && now - s_LastNotifyTimeStamp < notifyMsgTimeInterval) return;
    s_LastNotifyTimeStamp = now;
    PlayerNotices::SendPlayerNotify(msg);
}

// ---- movement

void DropObjectInterface::SetDropObjectBallistic(const std::string& movement, float speed) {
    dropObjectBallisticMovement = movement;
    dropObjectBallisticMovementSpeed = speed;
}
void DropObjectInterface::SetMonsterDropAnimation(int ease, float speed) {
    monsterDropGroupEase = ease;
    monsterDropGroupMoveSpeed = speed;
}

void DropObjectInterface::ProjectTracer(const Creature& target, const Transform& source,
                                        const std::string& effectMovement, float effectSpeed, int effectId,
                                        int hitEffectId) {
    const Vec3 from = source.position(), to = target.GetPosition3D();
    if (Distance(from, to) < OptionInterface::DropObject_min_proj_dist) return;
    IEffectManager& effects = *EffectSystemLocator::effectManager;
    EffectObject* trace = nullptr;
    if (!effects.PlayEffect(trace, effectId, EffectSystemLocator::globalEffectLOD(), from, 0, LifeTimeType::Loop))
        return;
    EffectMoveBase* flight =
        EffectMoveCreator::Create(*trace, effectMovement, from, to, nullptr, target.creaturePtr(), 1, 0, effectSpeed);
    if (!flight) return trace->RequestSleep(true);
    const auto end = [life = trace->ThisWeakPtr()] {
        if (life->IsVaild()) life->RequestSleep(true);
    };
    flight->onCollision = [end, hitEffectId](const Vec3& place) {
        end();
        EffectObject* hit = nullptr;
        if (hitEffectId != 0)
            EffectSystemLocator::effectManager->PlayEffect(hit, hitEffectId, EffectSystemLocator::globalEffectLOD(),
                                                           place);
    };
    flight->onTimeout = [end](const Vec3&) { end(); };
    flight->Run();
}

// ---- positions of the client's own drops

void DropObjectInterface::SetClientDropRange(int range) {
    constexpr int most = 100;  // in metres; drops farther away would be outside the screen
    if (range > most) throw BadArgument(fmt::format("drops lie within {} metres, not {}", most, range));
    if (std::exchange(s_ClientDropRange, range) == range) return;
    for (int y = -range; y <= range; ++y)
        for (int x = -range; x <= range; ++x)
            if (x != 0 || y != 0) clientDropPosList.emplace_back(x, y);
    const auto ring = [](const std::pair<int, int>& place) {
        return std::max(std::abs(place.first), std::abs(place.second));
    };
    std::stable_sort(clientDropPosList.begin(), clientDropPosList.end(),
                     [&](const auto& a, const auto& b) { return std::pair(ring(a), a) < std::pair(ring(b), b); });
}

void DropObjectInterface::GetClientDropPosOffset(int index, int& x, int& y) {
    if (clientDropPosList.empty()) return;
    const auto [right, ahead] = clientDropPosList[size_t(std::max(index, 0)) % clientDropPosList.size()];
    x += right * 100;
    y += ahead * 100;
}

void DropObjectInterface::ClearClientDropEvent() {
    if (EntityManager* world = EntityManager::Instance()) ClientEntityManager::Of(*world).ClearClientDropEvent();
}

}  // namespace client
