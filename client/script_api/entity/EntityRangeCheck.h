// A single detector. At regular intervals it looks for the wanted entities within range of its owner.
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
        float nearRadius = 0;  // 0: reports where an entity stands, not where to walk to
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
    std::vector<std::shared_ptr<CreaturePtr>> mTempEnterList;  // an entity may be removed before it is reported
    std::vector<int64_t> mTempLeaveList;
};

}  // namespace client
