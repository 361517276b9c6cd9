#include "client/entity/culling/EntityCullManager.h"

#include "client/entity/culling/OtherCullRules.h"
#include "client/entity/settings/EntityCommonConfig.h"
#include "client/entity/world/EntityManager.h"
#include "engine/core/Lists.h"

namespace client {

void EntityCullManager::OnEnterEntityWorld(Creature& creature) {
    if (m_BlockAllEntities) {
        if (!creature.IsEntityOf(TYPE_MAIN_PLAYER)) creature.SetVisible(false, HideEntityReasonFlag::BlockAll, true);
        return;
    }
    OtherCullRules::Instance().CheckRules(creature);
    if (enabled() && EntityManager::MainPlayer()) m_RuleBook.Apply(creature);
}

// Rules ask how others stand to the player, so without one nothing changes.
void EntityCullManager::ApplyRules() {
    if (!EntityManager::MainPlayer()) return;
    for (auto& [handle, creature] : EntityManager::Instance()->entities())
        if (creature) m_RuleBook.Apply(*creature);
}

void EntityCullManager::EnableCullRule(const std::string& name, bool enable) {
    if (auto rule = m_CullRules.find(name); rule != m_CullRules.end()) rule->second.enabled = enable;
}
int EntityCullManager::GetEntityMax(const std::string& name) const {
    auto rule = m_CullRules.find(name);
    return rule == m_CullRules.end() ? std::numeric_limits<int>::max() : rule->second.m_EntityMax;
}

void EntityCullManager::SetBlockAllEntity(bool isBlock, bool exceptPlayer, bool isForceBlock) {
    if (std::exchange(m_BlockAllEntities, isBlock) == isBlock && !isForceBlock) return;
    for (auto& [handle, creature] : EntityManager::Instance()->entities())
        if (creature && !(exceptPlayer && creature->IsEntityOf(TYPE_MAIN_PLAYER)))
            creature->SetVisible(!isBlock, HideEntityReasonFlag::BlockAll, true);
}

void EntityCullManager::SetMainPlayerRelatedEntityVisible(bool isVisible) {
    const std::vector<int>& kinds = EntityDefines::entityCommonConfig().mainPlayerRelatedEntityTypes;
    for (auto& [handle, creature] : EntityManager::Instance()->entities())
        if (creature && Contains(kinds, creature->entityType()))
            creature->SetVisible(isVisible, HideEntityReasonFlag::BlockAll, true);
}

}  // namespace client
