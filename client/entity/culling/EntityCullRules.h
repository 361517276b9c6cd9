// Who is hidden for the game's own reasons, by rules that scripts name and switch: all creatures of a kind that meet a
// condition. Rules apply in the order of their making; a creature obeys the first that means it.
//
//     EntityCullRuleBook rules;
//     rules.SetBlockRule("friends", TYPE_OTHER_PLAYER, "eval_block_friendly", 0);
//     rules.Apply(world.entities());
#pragma once

#include "client/entity/creature/Creature.h"
#include "client/entity/world/EntityEvalFunction.h"

namespace client {

struct EntityBlockRule {
    std::string name;
    EntityAttrConditionEval m_condition;
    int extraHideFlag = 0;  // 1: with the sign over the head, 2: with the shadow
    bool enabled = true;

    // Shows what it hid when it is switched off.
    void Apply(Creature& creature) const;
};

// How many of a kind are drawn; the culling asks by the rule's name.
struct EntityCullRule {
    int m_EntityMax = 16;
    bool enabled = true;
};

class EntityCullRuleBook {
public:
    // An existing rule takes the new condition, and keeps its switch and its flags.
    EntityBlockRule& SetBlockRule(const std::string& name, int entityType, const std::optional<std::string>& condition,
                                  int extraHideFlag);
    // Unknown names do nothing.
    void EnableBlockRule(const std::string& name, bool enable);
    void Apply(Creature& creature) const;

private:
    EntityBlockRule* Find(const std::string& name);
    std::deque<EntityBlockRule> m_BlockRule;
};

}  // namespace client
