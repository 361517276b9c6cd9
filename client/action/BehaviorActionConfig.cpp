#include "client/action/BehaviorActionConfig.h"

namespace client {

bool BehaviorActionConfig::SetupBehavior(IBehaviorTreeProxy& proxy, int behaviorID) {
    const common_behavior_config* row = commonBehaviorConfig->Get(behaviorID);
    return row && SetupBehavior(proxy, *row);
}

bool BehaviorActionConfig::SetupBehavior(IBehaviorTreeProxy& proxy, const common_behavior_config& row) {
    if (!proxy.SetCurrentBehavior(row.behavior)) return false;
    // If the row has more values than there are variables, the additional values are ignored.
    for (size_t i = 0; i < std::min(row.num.size(), IntKeys.size()); ++i)
        proxy.SetBehaviorValue(IntKeys[i], row.num[i]);
    for (size_t i = 0; i < std::min(row.str.size(), StringKeys.size()); ++i)
        proxy.SetBehaviorValue(StringKeys[i], row.str[i]);
    return true;
}

bool BehaviorActionConfig::SetupSkillBehavior(IBehaviorTreeProxy& proxy, int, int behaviorID) {
    const skill_behavior_config* row = skillBehaviorConfig->Get(behaviorID);
    if (!row || !proxy.SetCurrentBehavior(row->behavior)) return false;
    for (const auto& parameter : row->nParam) proxy.SetBehaviorValue(parameter.key, parameter.value);
    for (const auto& parameter : row->fParam) proxy.SetBehaviorValue(parameter.key, parameter.value);
    return true;
}

}  // namespace client
