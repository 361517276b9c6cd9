#include "client/entity/culling/EntityCullRules.h"

namespace client {

void EntityBlockRule::Apply(Creature& creature) const {
    constexpr int reason = HideEntityReasonFlag::BlockRule;
    // An earlier rule may have hidden the overhead display and the shadow. If this rule doesn't hide them, they are
    // shown again.
    creature.SetHUDEnable(!enabled || !(extraHideFlag & 1), reason);
    creature.SetShadowEnable(!enabled || !(extraHideFlag & 2), reason);
    creature.SetModelVisible(!enabled, reason, false);
}

EntityBlockRule* EntityCullRuleBook::Find(const std::string& name) {
    for (EntityBlockRule& rule : m_BlockRule)
        if (rule.name == name) return &rule;
    return nullptr;
}

EntityBlockRule& EntityCullRuleBook::SetBlockRule(const std::string& name, int entityType,
                                                  const std::optional<std::string>& condition, int extraHideFlag) {
    EntityAttrConditionEval now(entityType, condition);
    EntityBlockRule* known = Find(name);
    if (!known) return m_BlockRule.emplace_back(EntityBlockRule{name, std::move(now), extraHideFlag});
    known->m_condition = std::move(now);
    return *known;
}

void EntityCullRuleBook::EnableBlockRule(const std::string& name, bool enable) {
    if (EntityBlockRule* rule = Find(name)) rule->enabled = enable;
}

// Applies the first matching rule. If no rule matches, a creature that was hidden by a rule is shown again.
void EntityCullRuleBook::Apply(Creature& creature) const {
    for (size_t i = 0; i < m_BlockRule.size(); ++i)
        if (m_BlockRule[i].m_condition.Eval(creature)) return m_BlockRule[i].Apply(creature);
    if (creature.IsModelHiddenBy(HideEntityReasonFlag::BlockRule))
        creature.SetVisible(true, HideEntityReasonFlag::BlockRule, false);
}

}  // namespace client
