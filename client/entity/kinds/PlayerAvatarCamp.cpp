// Decides who is a friend or an enemy of the local player. The camps of all monsters depend on the player's.
#include "client/entity/control/PKModeControl.h"
#include "client/entity/hudrules/HUDCanvasConditionConfig.h"
#include "client/entity/kinds/Monster.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/modules/RegionAttributeModule.h"
#include "client/entity/world/EntityManager.h"

namespace client {

// ---- the player's camp

void PlayerAvatar::TakeCamp() {
    m_CampValue = PKModeControl::handlePKModeInPlinth
                      ? PKModeControl::MainPlayerChangePkMode(ePKMode(GetAttrUInt(actor_def::P_PK_MOD)))
                      : EntityDefines::MainPlayerAndPetCampValue;
}

void PlayerAvatar::SetCampValue(int val) {
    m_CampValue = val;
    SetCollider2DFlag(val | ShiftLeft(1, entityType()));
}

// Updates the local player's camp after a change of team, guild, stand point or PK mode. Returns false and does nothing
// if the scripts decide about camps.
bool PlayerAvatar::RefreshCamp() {
    if (!PKModeControl::handlePKModeInPlinth) return false;
    TakeCamp();
    SetCampValue(m_CampValue);
    HUDCanvasConditionConfig::MarkAll();
    return true;
}

void PlayerAvatar::InitMonsterCamp() {
    EntityManager* world = EntityManager::Instance();
    if (!world) return;
    for (auto& [handle, creature] : world->entities())
        if (auto* monster = dynamic_cast<Monster*>(creature.get());
            monster && (monster->IsEntityOf(TYPE_MONSTER) || monster->IsEntityOf(TYPE_HUMAN_MONSTER)))
            monster->SetMonsterCampValue();
}

// ---- exceptions: players in a safe zone are friends, and some monsters can't be attacked when the player is too tired

static bool IsInSafeZone(const ICreature& creature) {
    constexpr int aaSaft = 1;
    const auto* other = dynamic_cast<const Avatar*>(&creature);
    const RegionAttributeModule* region = other ? other->regionAttributeModule() : nullptr;
    return region && region->IsAreaType(aaSaft);
}

bool PlayerAvatar::IsEnemy(const ICreature& other) const {
    return !IsInSafeZone(other) && PlayerAvatarBase::IsEnemy(other);
}

bool PlayerAvatar::IsFriendly(const ICreature& other) const {
    return IsInSafeZone(other) || PlayerAvatarBase::IsFriendly(other);
}

bool PlayerAvatar::IsAttackable(const EntitySystem::SceneObject& target) const {
    const auto* creature = dynamic_cast<const Creature*>(&target);
    return !IsInSafeZone(target) && PlayerAvatarBase::IsAttackable(target) &&
           !(creature && EntityDefines::IsNotAttackable(*this, *creature));
}

}  // namespace client
