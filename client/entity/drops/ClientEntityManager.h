// Manages entities that only this client knows: creatures created by scripts, and drops that show awards. Entities
// added with `withVisibleCheck` are switched off while the player is far away. Drops appear one after the other.
//
//     ClientEntityManager::Of(world).AddEntity(wolf, true);
#pragma once

#include <list>

#include "client/entity/drops/MonsterDropGroup.h"
#include "client/entity/subsystems/ISubSystem.h"
#include "client/net/EntityAttribute.h"

namespace client {

class ClientEntityManager : public SubSystemBase, public EntitySystem::SubSystem::IUpdateEvent {
public:
    static ClientEntityManager& Of(EntityManager& world);  // creates the manager on first use

    void AddEntity(Creature& creature, bool withVisibleCheck);
    bool IsChecked(int64_t handle) const { return m_Entities.contains(handle); }
    void RemoveAllEntity();  // removes only entities that were added with `withVisibleCheck`

    // ---- drops that show awards. They appear at the monster they came from, or else at the player.
    void SpawnClientDropObject(int64_t monsterHandle, int index, int awardType, int awardId, int count);
    // Queues a drop that will appear at (`x`, `y`), in centimetres, and fly to the player `delay` milliseconds later.
    void AddClientDropEvent(int x, int y, int type, int count, int itemId, int delay);
    // Creates a drop that flies to the player after `delay` seconds. Returns its lookup id, or 0 if that failed.
    int CreateClientDropObject(const CountedPtr<entity_attr>& record, float delay);
    void ClearClientDropEvent() { m_QueueClientDropEvent.clear(); }
    // Adds an award to the list that is reported to the scripts at intervals.
    void SendDropNotifyToLua(int awardType, int awardId, int count);

    void AddMonsterDropGroup(int64_t monster, const Vec3& position, float dropRadius, float delay, int64_t drop);

    void OnUpdate() override;
    void OnRemoveEntity(int64_t handle, float delay, bool isClearing) override { m_Entities.erase(handle); }
    void OnEnterEntityWorld(Creature& creature) override {}
    void OnKillAllEntities() override { m_Entities.clear(); }
    void OnLeaveSceneMap(bool isLoadFromNewMap) override { ClearClientDropEvent(); }

private:
    enum PositionState { eOutSide = 0, eInSide = 1 };
    struct ClientDropEvent {
        int sceneId, posX, posY, awardType, count, awardId, delay;
    };

    void DoCreateClientDropObject(int awardType, int awardId, int count, int x, int y, int delay);
    void UpdateClientDrops();
    void UpdateLuaDropInfo();
    void UpdateMonsterDropGroups();
    void CheckPositions();

    std::map<int64_t, PositionState> m_Entities;
    float mCheckTime = 0, m_ClientDropEventTimePass = 0, m_LuaDropEventTimePass = 0;
    std::deque<ClientDropEvent> m_QueueClientDropEvent;
    // awards that the scripts will be notified of: item id and count of each, alternating
    std::vector<int> m_QueueSendNotifyToLua;
    std::list<MonsterDropGroup> s_MonsterDropGroup;
};

}  // namespace client
