// Reports to a script which entities come within range of a creature, and which leave it. Checks this at regular
// intervals.
#pragma once

#include "client/entity/creature/Creature.h"
#include "client/frame/time/TimerManagerBase.h"
#include "engine/lua/ScriptHandle.h"

namespace client {

class EntityRangeCheck : public TimerManagerBase::ITimerEntry {
public:
    struct Settings {
        float interval = 0;
        float sqrRange = 0;
        // 0: reports an arriving entity's own position; otherwise the position where the owner has to stop to be this
        // many metres away from the entity
        float nearRadius = 0;
        std::function<bool(const Creature& creature)> isWanted;
        ScriptFunction callback;
    };
    EntityRangeCheck(uint32_t id, Creature& owner, Settings settings);

    bool Update(float updatetime) override;
    void Kill() override;
    void MarkDead() override { mDead = true; }
    uint32_t ID() const override { return mID; }
    bool IsDead() const override { return mDead; }
    bool IsPause() const override { return mPause; }
    void SetPause(bool value) override { mPause = value; }

private:
    void OnEntityRemove(int64_t handle);
    void Scan();
    void Leave(int64_t handle);
    void DispatchEvent();
    void TellOfArrival(const Creature& creature) const;

    uint32_t mID;
    Settings settings_;
    std::shared_ptr<CreaturePtr> mOwner;
    bool mDead = false, mPause = false;
    float mTimePass = 0;
    std::unordered_set<int64_t> mWasInRange;
    // entities that have arrived but aren't reported yet; they may be removed before that
    std::vector<std::shared_ptr<CreaturePtr>> mTempEnterList;
    std::vector<int64_t> mTempLeaveList;
};

}  // namespace client
