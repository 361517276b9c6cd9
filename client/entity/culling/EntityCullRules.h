// Rules that hide all creatures of a kind that meet a condition. Scripts define them by name and switch them on and
// off. For each creature, only the first matching rule applies, in the order of their definition.
//
//     EntityCullRuleBook rules;
//     rules.SetBlockRule("friends", TYPE_OTHER_PLAYER, "eval_block_friendly", 0);
//     for (auto& [handle, creature] : world.entities()) rules.Apply(*creature);
#pragma once

#include "client/entity/creature/Creature.h"
#include "client/entity/world/EntityEvalFunction.h"

namespace client {

struct EntityBlockRule {
    std::string name;
    EntityAttrConditionEval m_condition;
    int extraHideFlag = 0;  // bit 0: also hides the overhead display; bit 1: also hides the shadow
    bool enabled = true;

    // Hides the creature, or shows it again if the rule is switched off.
    void Apply(Creature& creature) const;
};

// The maximum number of drawn creatures of a kind. The culling looks these rules up by name.
struct EntityCullRule {
    int m_EntityMax = 16;
    bool enabled = true;
};

class EntityCullRuleBook {
public:
    // Adds a rule. If there is already a rule with this name, only its condition is replaced.
    EntityBlockRule& SetBlockRule(const std::string& name, int entityType, const std::optional<std::string>& condition,
                                  int extraHideFlag);
    // Switches a rule on or off. Does nothing if there is no such rule.
    void EnableBlockRule(const std::string& name, bool enable);
    void Apply(Creature& creature) const;

private:
    EntityBlockRule* Find(const std::string& name);
    std::deque<EntityBlockRule> m_BlockRule;
};

}  // namespace client
