#include "client/entity/drops/MonsterDropGroup.h"

#include "client/entity/creature/EntityRecord.h"
#include "client/entity/drops/ClientEntityManager.h"
#include "client/entity/drops/DropObject.h"
#include "client/entity/drops/DropObjectInterface.h"
#include "client/entity/models/MonsterModel.h"
#include "client/entity/world/EntityManager.h"
#include "client/scene/MapHelper.h"
#include "engine/core/Time.h"
#include "engine/math/Random.h"

namespace client {

MonsterDropGroup::MonsterDropGroup(int64_t monster, const Vec3& place, float radius, float delay, int64_t drop)
    : handle_(monster), position(place), drops{drop}, duetime(Time::exactUnscaledTime() + delay), dropRadius(radius) {}

bool MonsterDropGroup::Update() {
    if (Time::exactUnscaledTime() < duetime) return false;
    if (drops.empty()) return true;
    m_TimePassed += Time::delta();
    if (m_TimePassed < DropObjectInterface::monsterDropGroupDelay) return false;
    m_TimePassed = 0;
    if (m_TempPosList.empty()) m_TempPosList = EntityDefines::GetMutilCirclePositionList(dropRadius, int(drops.size()));
    const int64_t next = drops.front();
    drops.erase(drops.begin());
    Release(next);
    return false;
}

// One that somebody took away meanwhile leaves its place to the next.
void MonsterDropGroup::Release(int64_t handle) {
    EntityManager* world = EntityManager::Instance();
    auto* drop = world ? dynamic_cast<DropObject*>(world->FindEntity(handle)) : nullptr;
    if (!drop) return;
    drop->DoVisible(true);
    const Vec3 offset = m_TempPosList.empty() ? Vec3::zero : m_TempPosList[m_DropIndex++ % m_TempPosList.size()];
    drop->DoMonsterDrop(position, offset);
}

// ---- the drop's part

bool DropObject::JoinMonsterGroup() {
    static const std::set<int> s_MonsterEntityTypes{TYPE_HUMAN_MONSTER, TYPE_MONSTER};
    const int from = RecordOf(*this).drop_monster_id();
    const monsterconfig* row = from >= 1 ? MonsterModel::Instance().GetMonster(from) : nullptr;
    EntityManager* world = EntityManager::Instance();
    const Creature* monster =
        row && row->dropDelay > 0 && world ? world->FindEntityTypeID(from, s_MonsterEntityTypes) : nullptr;
    if (!monster) return false;
    SetSelectableWithLogic(false);
    ClientEntityManager::Of(*world).AddMonsterDropGroup(monster->handle(), monster->GetPosition3D(),
                                                        float(row->volume * 2 - 1) * 0.5f,
                                                        float(row->dropDelay) * EntityDefines::MSEC_TO_SEC, handle());
    return true;
}

void DropObject::DoMonsterDrop(const Vec3& position, const Vec3& offset) {
    SetSelectableWithLogic(true);
    Vec3 target = position + offset;
    if (!MapHelper::CanMoveByGridMap(target.x, target.z)) {
        const auto aside = [] { return Random::Shared().Range(-0.45f, 0.45f); };
        target = position + Vec3{aside(), aside(), aside()};
    }
    SetLocationXZ(position.x, position.z);
    DetectGround(target.x, target.z, target.y);  // it lies still then, and finds no ground by itself
    StartMoveTween(target, Ease(DropObjectInterface::monsterDropGroupEase),
                   DropObjectInterface::monsterDropGroupMoveSpeed, true);
}

}  // namespace client
