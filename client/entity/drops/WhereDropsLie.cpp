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

void DropObjectInterface::SetClientDropRange(int range) {
    constexpr int most = 100;  // more than a screen shows
    if (range > most) throw BadArgument(fmt::format("drops lie within {} metres, not {}", most, range));
    if (std::exchange(s_ClientDropRange, range) == range) return;
    for (int y = -range; y <= range; ++y)
        for (int x = -range; x <= range; ++x)
            if (x != 0 || y != 0) clientDropPosList.emplace_back(x, y);
    const auto ring = [](const std::pair<int, int>& place) {
        return std::max(std::abs(place.first), std::abs(place.second));
    };
    std::stable_sort(clientDropPosList.begin(), clientDropPosList.end(),
                     [&](const auto& a, const auto& b) { return std::pair(ring(a), a) < std::pair(ring(b), b); });
}

void DropObjectInterface::GetClientDropPosOffset(int index, int& x, int& y) {
    if (clientDropPosList.empty()) return;
    const auto [right, ahead] = clientDropPosList[size_t(std::max(index, 0)) % clientDropPosList.size()];
    x += right * 100;
    y += ahead * 100;
}

}  // namespace client
