#include "client/entity/culling/EntityCullManager.h"

#include "client/entity/culling/EntityBlocks.h"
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

// Rules may depend on a creature's relation to the local player, so nothing changes while there is no local player.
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

// ---- hiding all entities

static ClaimsByObject<int, EntityBlock>& claimedBlocks() {
    static auto* claims = new ClaimsByObject<int, EntityBlock>;
    return *claims;
}
static bool isClaimsOwnCall = false;

void EntityCullManager::SetBlockAllEntity(bool isBlock, bool exceptPlayer, bool isForceBlock) {
    if (!std::exchange(isClaimsOwnCall, false) && claimedBlocks().Assign(instanceId(), {isBlock, exceptPlayer})) return;
    if (std::exchange(m_BlockAllEntities, isBlock) == isBlock && !isForceBlock) return;
    for (auto& [handle, creature] : EntityManager::Instance()->entities())
        if (creature && !(exceptPlayer && creature->IsEntityOf(TYPE_MAIN_PLAYER))) {
            creature->SetVisible(!isBlock, HideEntityReasonFlag::BlockAll, true);
            if (!isBlock) OnEnterEntityWorld(*creature);  // those that came meanwhile have been given no rules yet
        }
}

void EntityCullManager::SetMainPlayerRelatedEntityVisible(bool isVisible) {
    const std::vector<eEntityType>& kinds = EntityDefines::entityCommonConfig().mainPlayerRelatedEntityTypes;
    for (auto& [handle, creature] : EntityManager::Instance()->entities())
        if (creature && Contains(kinds, creature->entityType()))
            creature->SetVisible(isVisible, HideEntityReasonFlag::BlockAll, true);
}

static void ShowPlayer() {
    if (Creature* player = EntityManager::MainPlayer()) player->SetVisible(true, HideEntityReasonFlag::BlockAll, true);
}
// Returns whether all entities are hidden now, and whether the player is excepted. The latter isn't stored, so it is
// derived from the player's model.
static EntityBlock BlockNow(const EntityCullManager& culling) {
    Creature* player = EntityManager::MainPlayer();
    return {culling.blockAllEntities(),
            culling.blockAllEntities() && player && !player->IsModelHiddenBy(HideEntityReasonFlag::BlockAll)};
}

void ClaimBlock(Claim<EntityBlock>& claim, EntityCullManager& culling, const EntityBlock& block) {
    claimedBlocks().Set(claim, culling.instanceId(), block, BlockNow(culling),
                        {[culling = Ref(&culling)](const EntityBlock& now) {
                            if (!culling || !EntityManager::Instance()) return;
                            isClaimsOwnCall = true;
                            culling->SetBlockAllEntity(now.isBlock, false, true);
                            if (now.exceptPlayer) ShowPlayer();
                        }});
}

void ClaimRelatedVisible(Claim<std::optional<bool>>& claim, EntityCullManager& culling, bool isVisible) {
    static auto* claims = new ClaimsByObject<int, std::optional<bool>>;
    claims->Set(claim, culling.instanceId(), isVisible, std::nullopt,
                {[culling = Ref(&culling), before = BlockNow(culling)](const std::optional<bool>& now) {
                    if (!culling || !EntityManager::Instance()) return;
                    culling->SetMainPlayerRelatedEntityVisible(now.value_or(!culling->blockAllEntities()));
                    if (!now && before.exceptPlayer) ShowPlayer();
                }});
}

}  // namespace client
