#include "client/entity/world/SceneHistory.h"

#include "client/entity/creature/Creature.h"
#include "engine/core/Time.h"

namespace client {

static EntityHistory RecordOf(const Creature& creature) {
    return {creature.entityID(), creature.handle(), creature.entityType(), creature.GetPosition3D(),
            Time::exactUnscaledTime()};
}

static auto Find(std::deque<EntityHistory>& history, int64_t handle) {
    return std::find_if(history.begin(), history.end(),
                        [&](const EntityHistory& each) { return each.handle == handle; });
}

bool SceneHistory::IsRecord(const Creature& creature) {
    static constexpr int kinds[] = {TYPE_OTHER_PLAYER, TYPE_MONSTER,     TYPE_NPC,
                                    TYPE_PET,          TYPE_COLLECTABLE, TYPE_HUMAN_MONSTER};
    return std::find(std::begin(kinds), std::end(kinds), creature.entityType()) != std::end(kinds);
}

void SceneHistory::OnEntityRemove(const Creature& creature) {
    if (IsRecord(creature)) m_EntityHistory.push_back(RecordOf(creature));
}
void SceneHistory::OnEntityCreated(const Creature& creature) {
    if (!IsRecord(creature)) return;
    if (auto known = Find(m_EntityHistory, creature.handle()); known != m_EntityHistory.end())
        m_EntityHistory.erase(known);
}
void SceneHistory::UpdateEntityHistory(const Creature& creature) {
    auto known = Find(m_EntityHistory, creature.handle());
    if (known == m_EntityHistory.end()) return;
    m_EntityHistory.erase(known);
    m_EntityHistory.push_back(RecordOf(creature));
}

int SceneHistory::GetEntityHistoryEntityType(int64_t handle) const {
    for (auto each = m_EntityHistory.rbegin(); each != m_EntityHistory.rend(); ++each)
        if (each->handle == handle) return each->entityType;
    return TYPE_MAX;
}

// Removes the oldest entry if it has expired or if there are too many. This removes at most one entry per frame.
void SceneHistory::Update() {
    if (m_EntityHistory.empty()) return;
    const double age = Time::exactUnscaledTime() - m_EntityHistory.front().recordTime;
    if (age > m_EntityHistoryTimeInterval || m_EntityHistory.size() > m_EntityHistory_CountMax)
        m_EntityHistory.pop_front();
}

}  // namespace client
