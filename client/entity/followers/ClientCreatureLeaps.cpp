// When a companion is at its owner's side at once instead of walking there: no way leads to him, or it stands where
// nobody can walk.
#include "client/entity/followers/ClientCreature.h"
#include "client/entity/world/EntityManager.h"
#include "client/scene/MapHelper.h"
#include "client/scene/ground/GridMap.h"
#include "engine/core/Time.h"

namespace client {

// Where it can't walk all the way, it is there at once.
void ClientCreature::MoveToPosition(Vec3 end) {
    const Vec3 here = transform().position();
    if (MapHelper::FindPath(here, end, mPath) && mPath.Status() == NavPathStatus::Complete) return WalkToNextCorner();
    const Vec3 way = end - here;
    Vec3 probed;
    if (way.length() > 1e-5f && MapHelper::GridPathOnDirection(end, way.normalized(), _minDistance * 0.8f, probed))
        end = probed;
    transform().SetPosition(end);
    FaceTo(_targetPosition);
    SetWalking(false);
}

// Where nobody can walk it doesn't stay.
void ClientCreature::CheckGround(Creature& owner) {
    constexpr double interval = 2;
    if (Time::exactTime() - checkVailTimer <= interval) return;
    checkVailTimer = Time::exactTime();
    const Vec3 place = transform().position();
    if (MapHelper::CanMove(place.x, place.y, place.z)) return;
    SetWalking(false);
    _followState = stateWait;
    Vec3 spot;
    const bool hasSpot = GetNearCanStandPos(owner, spot) && GridMap::Instance().DetectGround(spot.x, spot.z, spot.y);
    transform().SetPosition(hasSpot ? spot : owner.GetPosition3D());
}

// Around its owner, but not beside his pet.
bool ClientCreature::GetNearCanStandPos(Creature& owner, Vec3& place) const {
    constexpr float ringRadius = 1.8f;
    const Creature* pet = PetOf(owner);
    for (const Vec3& offset : EntityDefines::GetOneCirclePositionList(ringRadius, 8)) {
        place = owner.GetPosition3D() + offset;
        if (MapHelper::CanMoveByGridMap(place.x, place.z) &&
            (!pet || Distance(place.xz(), pet->GetPosition2D()) > petRoom))
            return true;
    }
    return false;
}

}  // namespace client
