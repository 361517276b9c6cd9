// Which creatures scripts want to see: rules by name, everybody at once, and how many of a kind. It stands on the root
// of all entities.
//
//     EntityCullManager& cull = EntityManager::Instance()->cullManager();
//     cull.SetBlockRule("pets", TYPE_PET, {}, 1);        // reaches who comes from now on
//     cull.ApplyRules();                                 // and who is here
#pragma once

#include "client/entity/culling/EntityCullRules.h"

namespace client {

class EntityCullManager : public Component {
public:
    static inline bool m_IgnoreSkillNetPacket = false;  // nobody's skills are played; teleports happen at once
    static inline bool m_IsCullSkill = true;            // those of invisible creatures aren't

    static bool IsSkillCulled(const Creature& creature) {
        return m_IgnoreSkillNetPacket || (m_IsCullSkill && !creature.IsVisible());
    }

    // Of a creature that comes into the world.
    void OnEnterEntityWorld(Creature& creature);

    EntityBlockRule& SetBlockRule(const std::string& name, int entityType, const std::optional<std::string>& condition,
                                  int extraHideFlag) {
        return m_RuleBook.SetBlockRule(name, entityType, condition, extraHideFlag);
    }
    void EnableBlockRule(const std::string& name, bool enable) { m_RuleBook.EnableBlockRule(name, enable); }
    void ApplyRules();
    // While it is off, rules don't reach newcomers.
    void EnabledCull(bool enable) { SetEnabled(enable); }

    // The culling reads "cull_player" and "cull_monster".
    void SetMonsterCullRule(const std::string& name, bool enabled, int maxCount) {
        SetCullRule(name, enabled, maxCount);
    }
    void SetOtherPlayerCullRule(const std::string& name, bool enabled, int maxCount) {
        SetCullRule(name, enabled, maxCount);
    }
    void EnableCullRule(const std::string& name, bool enable);
    int GetEntityMax(const std::string& name) const;  // no rule: no limit

    // Does nothing when it is so already, unless it is forced.
    void SetBlockAllEntity(bool isBlock, bool exceptPlayer, bool isForceBlock);
    bool blockAllEntities() const { return m_BlockAllEntities; }
    // The kinds that the configuration names. Shares its reason with the above: the last one decides.
    void SetMainPlayerRelatedEntityVisible(bool isVisible);

    BOOST_DESCRIBE_CLASS(EntityCullManager, (Component), (), (), ())

private:
    void SetCullRule(const std::string& name, bool enabled, int maxCount) { m_CullRules[name] = {maxCount, enabled}; }

    EntityCullRuleBook m_RuleBook;
    std::map<std::string, EntityCullRule> m_CullRules;
    bool m_BlockAllEntities = false;
};

}  // namespace client
