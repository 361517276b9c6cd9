// Where drops come to lie: a little beside their place, where one can walk, along the slope; and those that only this
// client shows ring by ring around theirs. What a monster lets fall lies around it (MonsterDropGroup.cpp).
#include "client/entity/creature/EntityRecord.h"
#include "client/entity/drops/DropObject.h"
#include "client/entity/drops/DropObjectInterface.h"
#include "client/frame/config/OptionInterface.h"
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

}  // namespace client
