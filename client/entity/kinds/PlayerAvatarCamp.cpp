#include "client/entity/control/PKModeControl.h"
#include "client/entity/hudrules/HUDCanvasConditionConfig.h"
#include "client/entity/kinds/Monster.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/modules/RegionAttributeModule.h"
#include "client/entity/world/EntityManager.h"

namespace client {

void PlayerAvatar::SetCampValue(int val) {
    m_CampValue = val;
    SetCollider2DFlag(val | ShiftLeft(1, entityType()));
}

void PlayerAvatar::TakeCamp() {
    m_CampValue = PKModeControl::handlePKModeInPlinth
                      ? PKModeControl::MainPlayerChangePkMode(ePKMode(GetAttrUInt(actor_def::P_PK_MOD)))
                      : EntityDefines::MainPlayerAndPetCampValue;
}

void PlayerAvatar::InitMonsterCamp() {
    EntityManager* world = EntityManager::Instance();
    if (!world) return;
    for (auto& [handle, creature] : world->entities())
        if (auto* monster = dynamic_cast<Monster*>(creature.get());
            monster && (monster->IsEntityOf(TYPE_MONSTER) || monster->IsEntityOf(TYPE_HUMAN_MONSTER)))
            monster->SetMonsterCampValue();
}

bool PlayerAvatar::UIntAttrChangeHandler(int key, uint32_t old_value) {
    const bool isDone = PlayerAvatarBase::UIntAttrChangeHandler(key, old_value);
    const bool decides = key == actor_def::P_PK_MOD || key == actor_def::P_SOCIAL || key == actor_def::P_TEAM_ID;
    if (decides && GetAttrUInt(key) != old_value) RefreshCamp();
    return isDone;
}

void PlayerAvatar::OnUlongChange(int key, uint64_t new_value, uint64_t old_value) {
    PlayerAvatarBase::OnUlongChange(key, new_value, old_value);
    if (key == actor_def::P_GUILD_ID && new_value != old_value) RefreshCamp();
}

// False when the server decides.
bool PlayerAvatar::RefreshCamp() {
    if (!PKModeControl::handlePKModeInPlinth) return false;
    TakeCamp();
    SetCampValue(m_CampValue);
    HUDCanvasConditionConfig::MarkAll();
    return true;
}

// Whom the hero lets be: other people in a safe zone, where they are friends, and beasts that he is too tired for.

static bool IsSafe(const ICreature& creature) {
    constexpr int aaSaft = 1;
    const auto* other = dynamic_cast<const Avatar*>(&creature);
    const RegionAttributeModule* region = other ? other->regionAttributeModule() : nullptr;
    return region && region->IsAreaType(aaSaft);
}

bool PlayerAvatar::IsEnemy(const ICreature& other) const {
    return !IsSafe(other) && PlayerAvatarBase::IsEnemy(other);
}

bool PlayerAvatar::IsFriendly(const ICreature& other) const {
    return IsSafe(other) || PlayerAvatarBase::IsFriendly(other);
}

bool PlayerAvatar::IsAttackable(const EntitySystem::SceneObject& target) const {
    const auto* creature = dynamic_cast<const Creature*>(&target);
    return !IsSafe(target) && PlayerAvatarBase::IsAttackable(target) &&
           !(creature && EntityDefines::IsNotAttackable(*this, *creature));
}

}  // namespace client
