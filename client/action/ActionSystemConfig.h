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

    // Loads a row of `common_behavior_config`: its graph and its parameters. The integers become the runner's variables
    // from N_N1 on, the strings those from S_S1 on, and the floats those from F_F0 on. Returns false if there is no
    // such row.
    bool SetupCommon(ActionRunner& runner, int behaviorID);
    // Loads the action graph of row `behaviorID` in the table of skill behaviours, and stores the row's values in the
    // shared variables that it names. Returns false if there is no such row.
    bool SetupSkill(ActionRunner& runner, int skillID, int behaviorID);
    // Load a row into the creature's runner for the row's layer, and return this runner. Return null if there is no
    // such row.
    ActionRunner* SetupCommon(Ref<Creature> creature, int behaviorID);
    ActionRunner* SetupSkill(Ref<Creature> creature, int skillID, int behaviorID);

    const common_behavior_config* FindCommon(int behaviorID);
    const skill_behavior_config* FindSkill(int behaviorID);
};

}  // namespace client
