// A cast reported by the server: caster, skill, position and targets. Returned to its pool when its playback ends.
#pragma once

#include "client/assets/pools/ObjectPool.h"
#include "client/entity/creature/CreaturePtr.h"
#include "client/tables/SkillTables.h"

namespace client {

class EntityLookup;

struct SkillControllProtocolData final : IRecyclable {
    skillconfig* skillConfig = nullptr;
    skillaction* skillAction = nullptr;
    float posX = 0, posY = 0;      // point on the ground at which the skill aims
    std::vector<int64_t> targets;  // handles of the targets
    EntityLookup* entityWorld = nullptr;
    int64_t casterHandle = 0;
    int casterDir = -1;  // degrees; -1: unknown
    std::shared_ptr<CreaturePtr> casterPtr;
    // number of actions in the cast's graph that show an effect or a hit; if 0, the graph isn't played
    int totalEffectCount = 0;

    void OnRecycle() override {
        targets.clear();
        casterPtr = nullptr;
        casterHandle = 0;
        casterDir = -1;
        totalEffectCount = 0;
    }
};

struct ReturnSkillData {
    void operator()(SkillControllProtocolData* data) const {
        ObjectRecyclablePool<SkillControllProtocolData>::Recycle(std::unique_ptr<SkillControllProtocolData>(data));
    }
};
using SkillDataPtr = std::unique_ptr<SkillControllProtocolData, ReturnSkillData>;

}  // namespace client
