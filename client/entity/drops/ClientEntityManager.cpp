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
#include "engine/math/Numbers.h"
#include "engine/math/Random.h"

namespace client {

ClientEntityManager& ClientEntityManager::Of(EntityManager& world) {
    if (auto* known = world.SubSystem<ClientEntityManager>()) return *known;
    return world.AddSubSystem(std::make_unique<ClientEntityManager>());
}

void ClientEntityManager::AddEntity(Creature& creature, bool withVisibleCheck) {
    const int64_t handle = creature.handle();
    owner->AddEntity(handle, creature);  // first: whoever had the handle goes, and is forgotten here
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

// ---- far away

void ClientEntityManager::CheckPositions() {
    const Creature* player = EntityManager::MainPlayer();
    if (!player) return;
    mCheckTime += Time::delta();
    if (mCheckTime <= owner->m_EntityChechDeltaTime) return;
    mCheckTime = 0;
    for (auto& [handle, state] : m_Entities) {
        const Creature* creature = owner->FindEntity(handle);
        if (!creature) continue;
        const float away = player->Distance2D(*creature), radius = owner->m_EntityChechRadiu;
        if (away == radius || (away < radius) == (state == eInSide)) continue;
        state = away < radius ? eInSide : eOutSide;
        creature->sceneObject().SetActive(state == eInSide);
    }
}

// ---- where an award shows

namespace {

// How the monster's row lays it out: a mode, and then its numbers, as many as it has.
struct Layout {
    enum Mode { Whole = 0, Pieces = 1, AtOnce = 2 };
    SharedList<int> falseDrop;

    int mode() const { return falseDrop.empty() ? AtOnce : falseDrop[0]; }
    int Value(size_t place, int usual) const { return place < falseDrop.size() ? falseDrop[place] : usual; }
    void Move(int& x, int& z) const {
        if (falseDrop.size() < 3) return;
        const auto aside = [](int range) { return range > 0 ? Random::Shared().Range(-range, range) : 0; };
        x += aside(falseDrop[1]);
        z += aside(falseDrop[2]);
    }
};

}  // namespace

void ClientEntityManager::SpawnClientDropObject(int64_t monsterHandle, int index, int awardType, int awardId,
                                                int count) {
    constexpr int mostPieces = 50;
    const int usualDelay = OptionInterface::defaultClientDropPickupDelay;
    const Creature* source = owner->FindEntity(monsterHandle);
    const monsterconfig* monster = source ? source->monsterConfig() : nullptr;
    const Layout layout{monster ? monster->falseDrop : SharedList<int>()};
    const Creature* place = source ? source : EntityManager::MainPlayer();
    if (!place) return;
    int x = ToInt(place->GetPosition2D().x * EntityDefines::METER_TO_CMETER),
        z = ToInt(place->GetPosition2D().y * EntityDefines::METER_TO_CMETER);

    if (layout.mode() == Layout::AtOnce) {
        DropObjectInterface::GetClientDropPosOffset(index, x, z);
        DoCreateClientDropObject(awardType, awardId, count, x, z, layout.Value(1, usualDelay));
    } else if (layout.mode() == Layout::Whole) {
        layout.Move(x, z);
        AddClientDropEvent(x, z, awardType, count, awardId, layout.Value(3, usualDelay));
    } else if (layout.mode() == Layout::Pieces) {
        const bool hasBounds = layout.falseDrop.size() >= 5;
        const int least = std::max({hasBounds ? layout.falseDrop[3] : OptionInterface::defaultClientDropMoneyMinCount,
                                    count / mostPieces, 1}),
                  most = hasBounds ? layout.falseDrop[4] : OptionInterface::defaultClientDropMoneyMaxCount;
        for (int left = count; left > 0;) {
            layout.Move(x, z);
            const int piece = std::min(left, most > least ? Random::Shared().Range(least, most) : least);
            AddClientDropEvent(x, z, awardType, piece, awardId, layout.Value(5, usualDelay));
            left -= piece;
        }
    }
    SendDropNotifyToLua(awardType, awardId, count);
}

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

// One each time, near the player, and only on the map that it was meant for.
void ClientEntityManager::UpdateClientDrops() {
    constexpr float interval = 0.1f, seen = 20;
    if (m_QueueClientDropEvent.empty()) return;
    const Creature* player = EntityManager::MainPlayer();
    if (!player) return ClearClientDropEvent();
    m_ClientDropEventTimePass += Time::delta();
    if (m_ClientDropEventTimePass < interval) return;
    m_ClientDropEventTimePass = 0;
    const ClientDropEvent next = m_QueueClientDropEvent.front();
    m_QueueClientDropEvent.pop_front();
    const bool isHere = SceneModel::Instance().currentEnterSceneID() == next.sceneId &&
                        player->Distance2D(float(next.posX) / 100, float(next.posY) / 100) < seen;
    if (isHere) DoCreateClientDropObject(next.awardType, next.awardId, next.count, next.posX, next.posY, next.delay);
}

// ---- word to the scripts

void ClientEntityManager::SendDropNotifyToLua(int awardType, int awardId, int count) {
    if (!DropObjectInterface::onUpdateLuaDropInfoCallback) return;
    int item = 0;
    CommonConfigModel::GetDropAwardItemId(awardType, awardId, item);
    m_QueueSendNotifyToLua.insert(m_QueueSendNotifyToLua.end(), {item, count});
}

void ClientEntityManager::UpdateLuaDropInfo() {
    if (m_QueueSendNotifyToLua.empty()) return;
    m_LuaDropEventTimePass += Time::delta();
    if (m_LuaDropEventTimePass < OptionInterface::dropLuaWorkInterval) return;
    m_LuaDropEventTimePass = 0;
    const std::vector<int> all = std::exchange(m_QueueSendNotifyToLua, {});
    if (DropObjectInterface::onUpdateLuaDropInfoCallback) DropObjectInterface::onUpdateLuaDropInfoCallback(all);
}

// ---- what monsters let fall

void ClientEntityManager::AddMonsterDropGroup(int64_t monster, const Vec3& position, float dropRadius, float delay,
                                              int64_t drop) {
    for (MonsterDropGroup& group : s_MonsterDropGroup)
        if (group.handle() == monster) return group.Add(drop);
    s_MonsterDropGroup.emplace_back(monster, position, dropRadius, delay, drop);
}

// At most one ends in a frame.
void ClientEntityManager::UpdateMonsterDropGroups() {
    for (auto group = s_MonsterDropGroup.begin(); group != s_MonsterDropGroup.end(); ++group)
        if (group->Update()) return void(s_MonsterDropGroup.erase(group));
}

}  // namespace client
