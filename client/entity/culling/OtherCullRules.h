// Whose skills play their effects, and which parts of other players' outfits show.
//
//     OtherCullRules::Instance().ApplyEffectRule(true);      // all but the player's own fall silent
#pragma once

#include "client/entity/creature/Creature.h"
#include "client/frame/base/Singleton.h"

namespace client {

class OtherCullRules : public Singleton<OtherCullRules> {
public:
    // Kinds that keep their effects, and kinds of which only some types lose them.
    void SetEnableEffectRuleEntityType(std::vector<int> kinds) { m_enableEffectRuleEntityType = std::move(kinds); }
    void SetEnableEffectRuleMonsterType(std::vector<int> kinds) { m_enableEffectRuleMonsterType = std::move(kinds); }
    void SetDisableEffectRuleMonsterTypeID(std::vector<int> types) {
        m_disableEffectRuleMonsterTypeID = std::move(types);
    }

    // To all who are here; later ones get them as they come.
    void ApplyEffectRule(bool enable);
    void ApplyOutfitRule(const std::vector<int>& parts);
    void CheckRules(Creature& creature) const;
    // On other players alone.
    void DOApplyOutfitRule(Creature& creature) const;

private:
    bool IsEffectDisabled(const Creature& creature) const;

    bool m_enableEffectRule = false;
    std::vector<int> m_enableEffectRuleEntityType = {TYPE_MAIN_PLAYER, TYPE_PLAYER_PET}, m_enableEffectRuleMonsterType,
                     m_disableEffectRuleMonsterTypeID, m_invisbleOutfit;
};

}  // namespace client
