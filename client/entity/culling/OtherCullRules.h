// Options that hide the skill effects of other creatures and parts of other players' outfits.
//
//     OtherCullRules::Instance().ApplyEffectRule(true);      // plays only the effects of the local player and its pets
#pragma once

#include "client/entity/creature/Creature.h"
#include "client/frame/base/Singleton.h"

namespace client {

class OtherCullRules : public Singleton<OtherCullRules> {
public:
    // Entity types that keep their skill effects while ApplyEffectRule hides those of other creatures.
    void SetEnableEffectRuleEntityType(std::vector<int> kinds) { m_enableEffectRuleEntityType = std::move(kinds); }
    // Entity types that lose their effects only if their monster type is in the list of
    // SetDisableEffectRuleMonsterTypeID.
    void SetEnableEffectRuleMonsterType(std::vector<int> kinds) { m_enableEffectRuleMonsterType = std::move(kinds); }
    void SetDisableEffectRuleMonsterTypeID(std::vector<int> types) {
        m_disableEffectRuleMonsterTypeID = std::move(types);
    }

    // Hides the skill effects of other creatures, or shows them again. Creatures that appear later follow the same
    // rule.
    void ApplyEffectRule(bool enable);
    void ApplyOutfitRule(const std::vector<int>& parts);
    void CheckRules(Creature& creature) const;
    // Hides the outfit parts chosen in the options if the creature is another player.
    void DOApplyOutfitRule(Creature& creature) const;

private:
    bool IsEffectDisabled(const Creature& creature) const;

    bool m_enableEffectRule = false;
    std::vector<int> m_enableEffectRuleEntityType = {TYPE_MAIN_PLAYER, TYPE_PLAYER_PET}, m_enableEffectRuleMonsterType,
                     m_disableEffectRuleMonsterTypeID, m_invisbleOutfit;
};

}  // namespace client
