#include "client/entity/culling/OtherCullRules.h"

#include "client/entity/models/MonsterModel.h"
#include "client/entity/settings/FlowObjectEntityAttrMapping.h"
#include "client/entity/world/EntityManager.h"
#include "engine/core/Lists.h"

namespace client {
namespace {

void ForEachEntity(const std::function<void(Creature&)>& call) {
    if (!EntityManager::Instance()) return;
    for (auto& [handle, creature] : EntityManager::Instance()->entities())
        if (creature) call(*creature);
}

}  // namespace

void OtherCullRules::ApplyEffectRule(bool enable) {
    m_enableEffectRule = enable;
    ForEachEntity([this](Creature& each) { each.disableEffect = IsEffectDisabled(each); });
}

void OtherCullRules::ApplyOutfitRule(const std::vector<int>& parts) {
    m_invisbleOutfit = parts;
    if (auto& flow = FlowObjectEntityAttrMapping::instance) flow->SetHiddenFromPlayer(TYPE_OTHER_PLAYER, parts);
    ForEachEntity([this](Creature& each) { DOApplyOutfitRule(each); });
}

void OtherCullRules::CheckRules(Creature& creature) const {
    creature.disableEffect = IsEffectDisabled(creature);
    DOApplyOutfitRule(creature);
}

void OtherCullRules::DOApplyOutfitRule(Creature& creature) const {
    if (creature.IsEntityOf(TYPE_OTHER_PLAYER)) creature.SetOutfitInVisible(m_invisbleOutfit);
}

bool OtherCullRules::IsEffectDisabled(const Creature& creature) const {
    if (!m_enableEffectRule || Contains(m_enableEffectRuleEntityType, creature.entityType())) return false;
    if (!Contains(m_enableEffectRuleMonsterType, creature.entityType())) return true;
    if (m_disableEffectRuleMonsterTypeID.empty()) return false;
    const monsterconfig* config = MonsterModel::Instance().GetMonster(creature.entityID32());
    return !config || Contains(m_disableEffectRuleMonsterTypeID, config->monsterType);
}

}  // namespace client
