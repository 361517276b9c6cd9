// The movement of a follower: it walks to its owner. If there is no path, or if it stands on ground that isn't
// walkable, it is moved there directly.
#include "client/common/TransformUtil.h"
#include "client/entity/followers/ClientCreature.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/entity/world/EntityManager.h"
#include "client/scene/MapHelper.h"
#include "client/scene/ground/GridMap.h"
#include "engine/core/Time.h"

namespace client {

static Vec3 OnGround(Vec3 place) {
    GridMap::Instance().DetectGround(place.x, place.z, place.y);
    return place;
}

// ---- walking

// Walks to the ground below `end`, as the owner may be jumping. If there is no complete path, the follower is moved
// there directly.
void ClientCreature::MoveToPosition(Vec3 end) {
    const Vec3 here = transform().position();
    end = OnGround(end);
    if (MapHelper::FindPath(here, end, mPath) && mPath.Status() == NavPathStatus::Complete) return WalkToNextCorner();
    const Vec3 way = end - here;
    Vec3 probed;
    if (way.length() > 1e-5f && MapHelper::GridPathOnDirection(end, way.normalized(), _minDistance * 0.8f, probed))
        end = probed;
    transform().SetPosition(end);
    FaceTo(_targetPosition);
    SetWalking(false);
}

void ClientCreature::WalkToNextCorner() {
    Vec3 corner;
    if (mPath.MoveToNextNode(corner)) return SetWalking(false);
    _targetPosition = corner.xz();
    FaceTo(_targetPosition);
    SetWalking(true);
}

void ClientCreature::DoMove(float speed) {
    const Vec2 next = MoveTowards(transform().position().xz(), _targetPosition, speed * Time::delta());
    Vec3 place{next.x, transform().position().y, next.y};
    if (!GridMap::Instance().DetectGround(place.x, place.z, place.y)) return;
    transform().SetPosition(place);
    if (SqrDistance(next, _targetPosition) < 1e-4f) WalkToNextCorner();
}

void ClientCreature::SetWalking(bool walking) {
    if (std::exchange(_startMove, walking) == walking) return;
    _actor->RunAnimator(walking ? ActorAnimationID::walk : ActorAnimationID::stand, false, 1);
}

void ClientCreature::FaceTo(Vec2 place) {
    const Vec2 way = place - transform().position().xz();
    if (way != Vec2()) transform().SetLocalRotation(Quat::Euler(0, TransformUtil::Axis2Angle(way), 0));
}

// ---- walkable positions

// Moves the follower to its owner if it stands on ground that isn't walkable.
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
    transform().SetPosition(hasSpot ? spot : OnGround(owner.GetPosition3D()));
}

// Finds a position around the owner that isn't too close to the owner's pet.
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
