// Computes how far a skill reaches, and the slightly shorter distance at which automatic fighting casts it.
#include "client/tables/SkillTables.h"
#include "client/tables/SkillUnits.h"
#include "client/tables/TableHost.h"
#include "engine/core/Log.h"

namespace client {

// Picks the side of the area that points away from the caster: a rectangle [200, 600] reaches 6
// metres, a cone [500, 90] 5 metres. Other shapes give 0.
float skillaction::AffectDistance() const {
    size_t at = rangeType == rectangle ? 1 : 0;
    if (rangeType != rectangle && rangeType != fan && rangeType != circle) return 0;
    if (rangeType == rectangle && RangeParam.size() < 2) LogError("SkillAction {} failed wrong range", id);
    if (rangeType == fan && RangeParam.size() < 2) LogError("SkillAction  {} failed wrong range", id);
    return at < RangeParam.size() ? RangeParam[at] * TOMETER : 0;
}

// Kept after the first call, so the TableHost settings must be final by then.
const skillaction::LazyRuntimeData& skillaction::lazyRuntimeData() {
    if (m_LazyRuntimeData) return *m_LazyRuntimeData;
    LazyRuntimeData data;
    data.castDistance = distance * TOMETER;
    data.affectDistance = AffectDistance();
    bool atTarget = rangeCenter == target || rangeCenter == targetPosition;
    float reach = data.castAndAffectDistance = atTarget ? data.castDistance : data.affectDistance;
    // Reach 5 with offset 0.5, scale 0.8 and minimum 1 gives max(4.5, 4, 1) = 4.5. A reach of 0
    // stays 0 instead of being raised to the minimum.
    data.AICastAndAffectDistance =
        reach <= 0 ? reach
                   : std::max({reach - TableHost::AICastAndAffectDistanceOffest,
                               reach * TableHost::AICastAndAffectDistanceScale, TableHost::AICastAndAffectDistanceMin});
    return m_LazyRuntimeData.emplace(data);
}

}  // namespace client
