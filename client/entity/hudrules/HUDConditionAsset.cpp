// Several rules want to change the same name or bar: the scripts' own goes first where the kind says so, then the first
// in the list that applies.
#include "client/entity/hudrules/HUDConditionAsset.h"
#include "client/entity/settings/EntityConfig.h"
#include "client/entity/world/EntityDefines.h"
#include "client/entity/world/EntityManager.h"

namespace client {

void HUDConditionAsset::Apply(Creature& creature) {
    creature.SetHUDEnable(true, hiddenBySignRule);  // unless a rule says so still
    if (m_InvokeHUDStyleRefreshFirst && EntityManager::onHUDStyleRefresh) {
        const int style = EntityManager::onHUDStyleRefresh(creature);
        if (const EntityConfig* config = EntityDefines::entityConfig())
            style > 0 ? config->ApplyHUDStyle(style, creature) : config->EndHUDStyle(creature);
        if (style >= 0) return;
    }
    for (const Rules* rules : {&nameConditions, &hpBarConditions})
        for (const Strong<HUDCondition>& rule : *rules)
            if (rule && rule->Apply(creature)) break;
}

void HUDConditionAsset::Switch(Rules& rules, const HUDCondtionSwitch& theSwitch) {
    for (const Strong<HUDCondition>& rule : rules)
        if (rule && int(rule->ConditionType()) == theSwitch.type) {
            rule->Enable = theSwitch.enable;
            return;
        }
}

void HUDConditionAsset::ResetHUDCondition() {
    for (const Rules* rules : {&nameConditions, &hpBarConditions})
        for (const Strong<HUDCondition>& rule : *rules)
            if (rule) rule->Reset();
}

}  // namespace client
