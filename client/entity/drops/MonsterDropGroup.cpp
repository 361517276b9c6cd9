#include "client/entity/drops/MonsterDropGroup.h"

#include "client/entity/control/FindCreature.h"
#include "client/entity/drops/ClientEntityManager.h"
#include "client/entity/drops/DropObject.h"
#include "client/entity/drops/DropObjectInterface.h"
#include "engine/core/Time.h"

namespace client {

MonsterDropGroup::MonsterDropGroup(int64_t monster, const Vec3& place, float radius, float delay, int64_t drop)
    : handle_(monster), position(place), drops{drop}, duetime(Time::exactUnscaledTime() + delay), dropRadius(radius) {}

bool MonsterDropGroup::Update() {
    if (Time::exactUnscaledTime() < duetime) return false;
    if (drops.empty()) return true;
    if (!Time::IsDue(m_TimePassed, DropObjectInterface::monsterDropGroupDelay)) return false;
    if (m_TempPosList.empty()) m_TempPosList = EntityDefines::GetMutilCirclePositionList(dropRadius, int(drops.size()));
    const int64_t next = drops.front();
    drops.erase(drops.begin());
    Release(next);
    return false;
}

// Shows the drop at the next free position around the monster. Does nothing if the drop has been removed in the
// meantime.
void MonsterDropGroup::Release(int64_t handle) {
    auto* drop = dynamic_cast<DropObject*>(FindCreature(handle));
    if (!drop) return;
    drop->DoVisible(true);
    const Vec3 offset = m_TempPosList.empty() ? Vec3::zero : m_TempPosList[m_DropIndex++ % m_TempPosList.size()];
    drop->DoMonsterDrop(position, offset);
}

}  // namespace client
