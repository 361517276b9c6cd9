#include "client/entity/culling/OtherCullRules.h"

#include "client/entity/control/FindCreature.h"
#include "client/entity/models/MonsterModel.h"
#include "client/entity/settings/FlowObjectEntityAttrMapping.h"
#include "client/entity/world/EntityManager.h"
#include "engine/core/Lists.h"

namespace client {

void OtherCullRules::CheckRules(Creature& creature) const {
    creature.disableEffect = IsEffectDisabled(creature);
    DOApplyOutfitRule(creature);
}

// ---- skill effects hidden by the player's options

void OtherCullRules::ApplyEffectRule(bool enable) {
    m_enableEffectRule = enable;
    if (!EntityManager::Instance()) return;
    for (auto& [handle, creature] : EntityManager::Instance()->entities())
        if (creature) creature->disableEffect = IsEffectDisabled(*creature);
}

bool OtherCullRules::IsEffectDisabled(const Creature& creature) const {
    if (!m_enableEffectRule || Contains(m_enableEffectRuleEntityType, creature.entityType())) return false;
    if (!Contains(m_enableEffectRuleMonsterType, creature.entityType())) return true;
    if (m_disableEffectRuleMonsterTypeID.empty()) return false;
    const monsterconfig* config = MonsterModel::Instance().GetMonster(creature.entityID32());
    return !config || Contains(m_disableEffectRuleMonsterTypeID, config->monsterType);
}

// ---- parts of other players' outfits hidden by the options

void OtherCullRules::ApplyOutfitRule(const std::vector<int>& parts) {
    m_invisbleOutfit = parts;
    if (auto& flow = FlowObjectEntityAttrMapping::instance) flow->SetHiddenFromPlayer(TYPE_OTHER_PLAYER, parts);
    ForEachOfKind(TYPE_OTHER_PLAYER, [this](Creature& each) { DOApplyOutfitRule(each); });
}

void OtherCullRules::DOApplyOutfitRule(Creature& creature) const {
    if (creature.IsEntityOf(TYPE_OTHER_PLAYER)) creature.SetOutfitInVisible(m_invisbleOutfit);
}

}  // namespace client
