// Who has just left the world. A message may still name somebody for whom there is no creature any more; for a few
// seconds it can be told what he was.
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
    double recordTime = 0;  // unscaled
};

class SceneHistory : public SharedSingletonBehaviour<SceneHistory> {
public:
    static constexpr size_t m_EntityHistory_CountMax = 64;
    float m_EntityHistoryTimeInterval = 5;  // seconds

    // People, monsters, pets and what can be collected; not what drops, hides or serves.
    static bool IsRecord(const Creature& creature);
    void OnEntityRemove(const Creature& creature);
    void OnEntityCreated(const Creature& creature);
    // Counts anew from now on.
    void UpdateEntityHistory(const Creature& creature);
    int GetEntityHistoryEntityType(int64_t handle) const;  // TYPE_MAX: nobody who left lately
    void CleanupHistory() { m_EntityHistory.clear(); }

    void Update() override;

    BOOST_DESCRIBE_CLASS(SceneHistory, (Component), (m_EntityHistoryTimeInterval), (), ())

private:
    std::deque<EntityHistory> m_EntityHistory;  // the oldest first
};

}  // namespace client
