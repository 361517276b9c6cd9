// Behaviours: table rows that name an action graph and set its shared variables.
//
//     ActionSystemConfig& behaviours = ActionSystemConfig::Instance();
//     if (behaviours.SetupCommon(*creature.mainActionRunner(), 10)) creature.mainActionRunner()->Enable();
//
// Loading a behaviour stops the runner's current graph.
#pragma once

#include "client/frame/base/Singleton.h"

namespace client {

class ActionRunner;
class Creature;
struct common_behavior_config;
struct skill_behavior_config;

class ActionSystemConfig : public Singleton<ActionSystemConfig> {
public:
    // Loads the tables of common behaviours and of skill behaviours immediately.
    void InitConfig();

    // Stores the row's integers in the slots from N_N1 on, its strings from S_S1 on, and its floats from F_F0 on.
    // Returns false if there is no such row.
    bool SetupCommon(ActionRunner& runner, int behaviorID);
    // Stores the row's values in the slots that the row itself names. Returns false if there is no such row.
    bool SetupSkill(ActionRunner& runner, int skillID, int behaviorID);
    // Set up the creature's runner for the row's layer and return it. Return null if there is no such row.
    ActionRunner* SetupCommon(Ref<Creature> creature, int behaviorID);
    ActionRunner* SetupSkill(Ref<Creature> creature, int skillID, int behaviorID);

    const common_behavior_config* FindCommon(int behaviorID);
    const skill_behavior_config* FindSkill(int behaviorID);
};

}  // namespace client
