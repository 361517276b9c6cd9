#include "client/entity/drops/ClientEntityManager.h"

#include "client/entity/drops/DropObject.h"
#include "client/entity/drops/DropObjectInterface.h"
#include "client/entity/models/CommonConfigModel.h"
#include "client/entity/world/EntityCreation.h"
#include "client/entity/world/EntityFactory.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/config/OptionInterface.h"
#include "client/scene/SceneModel.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace client {

ClientEntityManager& ClientEntityManager::Of(EntityManager& world) {
    if (auto* known = world.SubSystem<ClientEntityManager>()) return *known;
    return world.AddSubSystem(std::make_unique<ClientEntityManager>());
}

void ClientEntityManager::AddEntity(Creature& creature, bool withVisibleCheck) {
    const int64_t handle = creature.handle();
    // Must come first: it also removes an earlier entity with this handle from m_Entities.
    owner->AddEntity(handle, creature);
    if (withVisibleCheck && owner->FindEntity(handle) == &creature) m_Entities[handle] = eInSide;
}

void ClientEntityManager::RemoveAllEntity() {
    ClearClientDropEvent();
    for (const auto& [handle, state] : std::exchange(m_Entities, {})) owner->RemoveEntity(handle, 0, false);
}

void ClientEntityManager::OnUpdate() {
    UpdateClientDrops();
    UpdateLuaDropInfo();
    UpdateMonsterDropGroups();
    CheckPositions();
}

// ---- switching distant entities off

void ClientEntityManager::CheckPositions() {
    const Creature* player = EntityManager::MainPlayer();
    if (!player) return;
    mCheckTime += Time::delta();
    if (mCheckTime <= owner->m_EntityChechDeltaTime) return;
    mCheckTime = 0;
    std::vector<int64_t> left;
    for (auto& [handle, state] : m_Entities) {
        const Creature* creature = owner->FindEntity(handle);
        if (!creature) continue;
        const float away = player->Distance2D(*creature), radius = owner->m_EntityChechRadiu;
        if (away == radius || (away < radius) == (state == eInSide)) continue;
        state = away < radius ? eInSide : eOutSide;
        creature->sceneObject().SetActive(state == eInSide);
        if (state == eOutSide) left.push_back(handle);
    }
    for (int64_t handle : left)
        // called after the loop, because it notifies scripts, which may add and remove entities
        owner->ClearCurrentTarget(handle);
}

// ---- drops that show awards

void ClientEntityManager::AddClientDropEvent(int x, int y, int type, int count, int itemId, int delay) {
    if (!SceneModel::Instance().GetCurrentSceneConfig()) return;
    m_QueueClientDropEvent.push_back({SceneModel::Instance().currentEnterSceneID(), x, y, type, count, itemId, delay});
}

void ClientEntityManager::DoCreateClientDropObject(int awardType, int awardId, int count, int x, int y, int delay) {
    const CountedPtr<monster_attr> record =
        EntityCreation::GenClientDropAttr("clientDropObject", awardType, awardId, count, x, y, TYPE_DROPBAG_CLIENT);
    CreateClientDropObject(record, float(delay) * EntityDefines::MSEC_TO_SEC);
}

int ClientEntityManager::CreateClientDropObject(const CountedPtr<entity_attr>& record, float delay) {
    Creature& made = EntityFactory::CreateEntity(*record);
    try {
        made.InitWithAttr(record);
        if (auto* drop = dynamic_cast<ClientDropObject*>(&made)) drop->m_Delay = delay;
        EntityFactory::InitializeWithEntityOption(made, TYPE_DROPBAG_CLIENT, -2);
    } catch (const std::exception& e) {
        LogException(e, "a drop of the client");
        made.DespawnSelf();
        return 0;
    }
    const int id = made.objectLookupID;
    AddEntity(made, true);
    return id;
}

// Creates at most one drop every 0.1 s. Drops that are far from the player or meant for another map are discarded.
void ClientEntityManager::UpdateClientDrops() {
    constexpr float interval = 0.1f, seen = 20;
    if (m_QueueClientDropEvent.empty()) return;
    const Creature* player = EntityManager::MainPlayer();
    if (!player) return ClearClientDropEvent();
    if (!Time::IsDue(m_ClientDropEventTimePass, interval)) return;
    const ClientDropEvent next = m_QueueClientDropEvent.front();
    m_QueueClientDropEvent.pop_front();
    const bool isHere = SceneModel::Instance().currentEnterSceneID() == next.sceneId &&
                        player->Distance2D(float(next.posX) / 100, float(next.posY) / 100) < seen;
    if (isHere) DoCreateClientDropObject(next.awardType, next.awardId, next.count, next.posX, next.posY, next.delay);
}

// ---- notifying the scripts

void ClientEntityManager::SendDropNotifyToLua(int awardType, int awardId, int count) {
    if (!DropObjectInterface::onUpdateLuaDropInfoCallback) return;
    int item = 0;
    CommonConfigModel::GetDropAwardItemId(awardType, awardId, item);
    m_QueueSendNotifyToLua.insert(m_QueueSendNotifyToLua.end(), {item, count});
}

void ClientEntityManager::UpdateLuaDropInfo() {
    if (m_QueueSendNotifyToLua.empty()) return;
    if (!Time::IsDue(m_LuaDropEventTimePass, OptionInterface::dropLuaWorkInterval)) return;
    const std::vector<int> all = std::exchange(m_QueueSendNotifyToLua, {});
    if (DropObjectInterface::onUpdateLuaDropInfoCallback) DropObjectInterface::onUpdateLuaDropInfoCallback(all);
}

// ---- drops of monsters

void ClientEntityManager::AddMonsterDropGroup(int64_t monster, const Vec3& position, float dropRadius, float delay,
                                              int64_t drop) {
    for (MonsterDropGroup& group : s_MonsterDropGroup)
        if (group.handle() == monster) return group.Add(drop);
    s_MonsterDropGroup.emplace_back(monster, position, dropRadius, delay, drop);
}

// Removes at most one finished group per frame.
void ClientEntityManager::UpdateMonsterDropGroups() {
    for (auto group = s_MonsterDropGroup.begin(); group != s_MonsterDropGroup.end(); ++group)
        if (group->Update()) return void(s_MonsterDropGroup.erase(group));
}

}  // namespace client
