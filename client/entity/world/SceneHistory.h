// Remembers for a few seconds which entities left the world, because a message may still refer to an entity that no
// longer exists.
//
//     if (SceneHistory::Instance()->GetEntityHistoryEntityType(handle) == TYPE_MONSTER) ...
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/net/eEntityType.h"
#include "engine/math/Vec.h"

namespace client {

class Creature;

struct EntityHistory {
    int64_t id = 0, handle = 0;
    int entityType = TYPE_MAX;
    Vec3 position;
    double recordTime = 0;  // when the entry was made or renewed, in seconds of unscaled time
};

class SceneHistory : public SharedSingletonBehaviour<SceneHistory> {
public:
    static constexpr size_t m_EntityHistory_CountMax = 64;
    float m_EntityHistoryTimeInterval = 5;  // how many seconds an entry is kept

    // Returns whether the history records creatures of this kind. True for players, monsters, pets, NPCs and
    // collectables; false for drops, traps and helper entities.
    static bool IsRecord(const Creature& creature);
    void OnEntityRemove(const Creature& creature);
    void OnEntityCreated(const Creature& creature);
    // Renews the entry of the creature, so that it is kept for the full time again.
    void UpdateEntityHistory(const Creature& creature);
    int GetEntityHistoryEntityType(int64_t handle) const;  // TYPE_MAX if the entity isn't in the history
    void CleanupHistory() { m_EntityHistory.clear(); }

    void Update() override;

    BOOST_DESCRIBE_CLASS(SceneHistory, (Component), (m_EntityHistoryTimeInterval), (), ())

private:
    std::deque<EntityHistory> m_EntityHistory;  // oldest first
};

}  // namespace client
