// Behaviours: which action graph they run, and with which values in its slots. Their rows are named by number.
//
//     ActionSystemConfig& behaviours = ActionSystemConfig::Instance();
//     if (behaviours.SetupCommon(*creature.mainActionRunner(), 10)) creature.mainActionRunner()->Enable();
//
// Loading a behaviour stops what the runner did before.
#pragma once

#include "client/frame/base/Singleton.h"

namespace client {

class ActionRunner;
class Creature;
struct common_behavior_config;
struct skill_behavior_config;

class ActionSystemConfig : public Singleton<ActionSystemConfig> {
public:
    // Reads both tables now.
    void InitConfig();

    // The row's numbers go to the slots from N_N1 on, its texts from S_S1 on, its fractions from F_F0 on. False without
    // such a row.
    bool SetupCommon(ActionRunner& runner, int behaviorID);
    // The row names its slots.
    bool SetupSkill(ActionRunner& runner, int skillID, int behaviorID);
    // On the runner that the row asks for, the main one or another. None without such a row.
    ActionRunner* SetupCommon(Ref<Creature> creature, int behaviorID);
    ActionRunner* SetupSkill(Ref<Creature> creature, int skillID, int behaviorID);

    const common_behavior_config* FindCommon(int behaviorID);
    const skill_behavior_config* FindSkill(int behaviorID);
};

}  // namespace client
