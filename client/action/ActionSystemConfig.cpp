#include "client/action/ActionSystemConfig.h"

#include "client/action/ActionDefine.h"
#include "client/action/ActionRunner.h"
#include "client/action/BehaviorActionConfig.h"

namespace client {
namespace {

void Load(ActionRunner& runner, const common_behavior_config& row) {
    runner.SetRootAction(row.behavior);
    for (size_t i = 0; i < row.num.size(); ++i) runner.SetSharedVariable(N_N1 + int(i), row.num[i]);
    for (size_t i = 0; i < row.str.size(); ++i) runner.SetSharedVariable(S_S1 + int(i), std::string(row.str[i]));
    for (size_t i = 0; i < row.fval.size(); ++i) runner.SetSharedVariable(F_F0 + int(i), row.fval[i]);
}

void Load(ActionRunner& runner, const skill_behavior_config& row) {
    runner.SetRootAction(row.behavior);
    for (const auto& parameter : row.nParam)
        runner.SetSharedVariable(ActionDefine::GetSharedVariablesIndex(parameter.key), int(parameter.value));
    for (const auto& parameter : row.fParam)
        runner.SetSharedVariable(ActionDefine::GetSharedVariablesIndex(parameter.key), float(parameter.value));
}

template <class Row>
bool Setup(ActionRunner* runner, const Row* row) {
    if (!runner || !row) return false;
    Load(*runner, *row);
    return true;
}

template <class Row>
ActionRunner* Setup(Ref<Creature> creature, const Row* row) {
    ActionRunner* runner = row ? CreatureBehind::runnerOf(creature, row->behaviorLayer) : nullptr;
    return Setup(runner, row) ? runner : nullptr;
}

}  // namespace

void ActionSystemConfig::InitConfig() {
    FindCommon(0);
    FindSkill(0);
}

const common_behavior_config* ActionSystemConfig::FindCommon(int behaviorID) {
    return BehaviorActionConfig::Instance().commonBehaviorConfig->Get(behaviorID);
}
const skill_behavior_config* ActionSystemConfig::FindSkill(int behaviorID) {
    return BehaviorActionConfig::Instance().skillBehaviorConfig->Get(behaviorID);
}

bool ActionSystemConfig::SetupCommon(ActionRunner& runner, int behaviorID) {
    return Setup(&runner, FindCommon(behaviorID));
}
bool ActionSystemConfig::SetupSkill(ActionRunner& runner, int, int behaviorID) {
    return Setup(&runner, FindSkill(behaviorID));
}
ActionRunner* ActionSystemConfig::SetupCommon(Ref<Creature> creature, int behaviorID) {
    return Setup(creature, FindCommon(behaviorID));
}
ActionRunner* ActionSystemConfig::SetupSkill(Ref<Creature> creature, int, int behaviorID) {
    return Setup(creature, FindSkill(behaviorID));
}

}  // namespace client
