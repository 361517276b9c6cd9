/*
 * Watches the surroundings of one owner and tells a script who comes and goes. Each due Update
 * scans all entities against the set of those in range, queues the differences and dispatches
 * them. Removals arrive between scans by event and join the same queue of leavers.
 */
#include "client/script_api/entity/EntityRangeCheck.h"

#include "client/entity/world/EntityManager.h"
#include "engine/core/Attempt.h"
#include "engine/core/Time.h"
#include "engine/lua/ScriptCall.h"

namespace client {

EntityRangeCheck::EntityRangeCheck(uint32_t id, Creature& owner, Settings settings)
    : mID(id), settings_(std::move(settings)), mOwner(owner.creaturePtr()) {
    // The event keeps a pointer to this object, so Kill has to unsubscribe before the object is
    // destroyed.
    EntityManager::Instance()->onEntityRemoveEvent.Add({this, &EntityRangeCheck::OnEntityRemove});
}

void EntityRangeCheck::Kill() {
    if (EntityManager* world = EntityManager::Instance())
        world->onEntityRemoveEvent.Remove({this, &EntityRangeCheck::OnEntityRemove});
    settings_.callback.Release();
}

void EntityRangeCheck::OnEntityRemove(int64_t handle) {
    // Removing the owner only sets a flag; the next due Update then returns true. Other entities
    // are queued as leavers.
    if (mOwner->IsVaild() && mOwner->handle() == handle)
        mDead = true;
    else
        Leave(handle);
}

bool EntityRangeCheck::Update(float updatetime) {
    mTimePass += Time::delta();
    if (settings_.interval > mTimePass) return false;
    // Time beyond the interval is dropped: with an interval of 0.5 and frames of 0.3, checks run
    // at 0.6 and 1.2.
    mTimePass = 0;
    mDead = mDead || !mOwner->IsVaild();
    // Must precede Scan, which reads the owner's transform.
    if (mDead) return true;
    Scan();
    DispatchEvent();
    return false;
}

void EntityRangeCheck::Leave(int64_t handle) {
    // erase returns 0 for an entity that wasn't in range, so Scan can call this for everything
    // outside without false reports.
    if (mWasInRange.erase(handle)) mTempLeaveList.push_back(handle);
}

void EntityRangeCheck::Scan() {
    const Vec3 here = mOwner->cachedTransform()->position();
    for (auto& [handle, creature] : EntityManager::Instance()->entities()) {
        if (!creature) continue;
        // The filter is asked at every scan, so an entity that stops matching leaves even if it
        // stands still. The limit itself is outside: at sqrRange 25, a distance of 5 doesn't
        // count.
        if (!settings_.isWanted(*creature) || creature->Distance2DSqr(here) >= settings_.sqrRange)
            Leave(handle);
        else if (mWasInRange.insert(handle).second)
            mTempEnterList.push_back(creature->creaturePtr());
    }
}

// Reports the entities that have left, then those that have arrived. If a callback throws, the rest of its list is
// skipped. If one removes the owner, the remaining arrivals are skipped.
void EntityRangeCheck::DispatchEvent() {
    // Empties the queues before any callback runs. A callback that removes an entity adds to the
    // fresh list, reported at the next check, and doesn't disturb the loop.
    const auto leavers = std::exchange(mTempLeaveList, {});
    const auto arrivals = std::exchange(mTempEnterList, {});
    Attempt("EntityDetector", [&] {
        for (size_t i = leavers.size(); i-- > 0;) settings_.callback(-1, leavers[i]);
    });
    Attempt("EntityDetector", [&] {
        // Counts down from the last arrival. An earlier callback may have removed a later one, so
        // each is checked just before its report.
        for (size_t i = arrivals.size(); i-- > 0 && mOwner->IsVaild();)
            if (arrivals[i]->IsVaild()) TellOfArrival(static_cast<const Creature&>(*arrivals[i]->rawObject()));
    });
}

void EntityRangeCheck::TellOfArrival(const Creature& creature) const {
    const Creature& owner = static_cast<const Creature&>(*mOwner->rawObject());
    Vec3 place = creature.GetPosition3D();
    float way = creature.Distance2D(owner);
    // With a radius of 0, the creature's own position and its 2D distance stand; otherwise both
    // are replaced, and a negative distance is reported as 0.
    if (settings_.nearRadius != 0)
        way = std::max(creature.GetNearestPosition(owner, settings_.nearRadius, place), 0.0f);
    settings_.callback(1, creature.handle(), creature.entityID(), way, place.x, place.y, place.z);
}

}  // namespace client
