// The scripts' control over which creatures are drawn: named rules, hiding all entities, and limits on the number of a
// kind. The component is on the common parent object of all entities.
//
//     EntityCullManager& cull = EntityManager::Instance()->cullManager();
//     cull.SetBlockRule("pets", TYPE_PET, {}, 1);        // applies to creatures that appear from now on
//     cull.ApplyRules();                                 // applies to those that are already here
#pragma once

#include "client/entity/culling/EntityCullRules.h"

namespace client {

class EntityCullManager : public Component {
public:
    static inline bool m_IgnoreSkillNetPacket = false;  // true: no skills are played, and teleports take effect at once
    static inline bool m_IsCullSkill = true;            // true: skills of invisible creatures aren't played

    static bool IsSkillCulled(const Creature& creature) {
        return m_IgnoreSkillNetPacket || (m_IsCullSkill && !creature.IsVisible());
    }

    // Applies all rules to a creature that was added to the world.
    void OnEnterEntityWorld(Creature& creature);

    EntityBlockRule& SetBlockRule(const std::string& name, int entityType, const std::optional<std::string>& condition,
                                  int extraHideFlag) {
        return m_RuleBook.SetBlockRule(name, entityType, condition, extraHideFlag);
    }
    void EnableBlockRule(const std::string& name, bool enable) { m_RuleBook.EnableBlockRule(name, enable); }
    void ApplyRules();
    // Sets whether the rules of SetBlockRule apply to creatures that appear from now on. ApplyRules applies them in
    // either case.
    void EnabledCull(bool enable) { SetEnabled(enable); }

    // Limit how many monsters or other players are drawn. The culling only uses the rules named "cull_player" and
    // "cull_monster".
    void SetMonsterCullRule(const std::string& name, bool enabled, int maxCount) {
        SetCullRule(name, enabled, maxCount);
    }
    void SetOtherPlayerCullRule(const std::string& name, bool enabled, int maxCount) {
        SetCullRule(name, enabled, maxCount);
    }
    void EnableCullRule(const std::string& name, bool enable);
    // returns the limit even if the rule is disabled; without such a rule there is no limit
    int GetEntityMax(const std::string& name) const;

    // Hides all entities or shows them again. Does nothing if that is already the state, unless `isForceBlock` is set.
    void SetBlockAllEntity(bool isBlock, bool exceptPlayer, bool isForceBlock);
    bool blockAllEntities() const { return m_BlockAllEntities; }
    // Shows or hides the kinds of entities that the configuration lists as related to the player. Uses the same hide
    // reason as SetBlockAllEntity, so the last call of either function wins.
    void SetMainPlayerRelatedEntityVisible(bool isVisible);

    BOOST_DESCRIBE_CLASS(EntityCullManager, (Component), (), (), ())

private:
    void SetCullRule(const std::string& name, bool enabled, int maxCount) { m_CullRules[name] = {maxCount, enabled}; }

    EntityCullRuleBook m_RuleBook;
    std::map<std::string, EntityCullRule> m_CullRules;
    bool m_BlockAllEntities = false;
};

}  // namespace client
