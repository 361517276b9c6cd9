// If several rules could change the same name or bar, the scripts' rule comes first (if the kind of entity allows it),
// then the first matching rule in the list.
#include "client/entity/hudrules/HUDConditionAsset.h"
#include "client/entity/settings/EntityConfig.h"
#include "client/entity/world/EntityDefines.h"
#include "client/entity/world/EntityManager.h"

namespace client {

void HUDConditionAsset::Apply(Creature& creature) {
    const bool asksScripts = m_InvokeHUDStyleRefreshFirst && EntityManager::onHUDStyleRefresh;
    const int style = asksScripts ? EntityManager::onHUDStyleRefresh(creature) : -1;
    if (style == 0) return;  // the scripts leave the sign as it is, or have changed it themselves
    creature.SetHUDEnable(true, hiddenBySignRule);  // the rules below may hide it again
    if (const EntityConfig* config = asksScripts ? EntityDefines::entityConfig() : nullptr)
        style > 0 ? config->ApplyHUDStyle(style, creature) : config->EndHUDStyle(creature);
    if (style > 0) return;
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
