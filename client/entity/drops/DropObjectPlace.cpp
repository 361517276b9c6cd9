// The position of a drop on the ground: slightly random, on walkable ground and aligned with the slope. Drops that a
// monster releases piece by piece are placed around it.
#include "client/entity/creature/EntityRecord.h"
#include "client/entity/drops/ClientEntityManager.h"
#include "client/entity/drops/DropObject.h"
#include "client/entity/drops/DropObjectInterface.h"
#include "client/entity/models/MonsterModel.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/config/OptionInterface.h"
#include "client/scene/MapHelper.h"
#include "client/scene/ground/GridMap.h"
#include "engine/math/Random.h"

namespace client {

void DropObjectBase::Relocate() {
    const float range = OptionInterface::DropObject_random_range;
    const auto place = [&](int centimetres) {
        return float(centimetres) * EntityDefines::CMETER_TO_METER +
               (range > 0 ? Random::Shared().Range(-range, range) : 0);
    };
    float x = place(RecordOf(*this).x()), z = place(RecordOf(*this).y());
    if (!CaculateCanMovePositionInRange(x, z)) {
        x = float(RecordOf(*this).x()) * EntityDefines::CMETER_TO_METER;
        z = float(RecordOf(*this).y()) * EntityDefines::CMETER_TO_METER;
    }
    SetPositionInternal(x, z);
}

bool DropObjectBase::DetectGround() {
    if (!Creature::DetectGround()) return false;
    Vec3 normal;
    if (GridMap::Instance().DetectGroundNormal(GetPosition3D(), normal))
        transform().SetRotation(Quat::FromTo(transform().rotation().up(), normal) * transform().rotation());
    return true;
}

// ---- drops released by a monster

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
    // sets the height here, because a drop gets no updates that would do it
    DetectGround(target.x, target.z, target.y);
    StartMoveTween(target, Ease(DropObjectInterface::monsterDropGroupEase),
                   DropObjectInterface::monsterDropGroupMoveSpeed, true);
}

}  // namespace client
