// Who is whose enemy or friend, and may be attacked: by their camps. Monsters have theirs from their kind and the side
// that the player is on, other players from the PK mode (PKModeControl), which asks here who belongs together.
#include "client/entity/control/PKModeControl.h"
#include "client/entity/hudrules/HUDCanvasConditionConfig.h"
#include "client/entity/kinds/Monster.h"
#include "client/entity/kinds/OtherPlayer.h"
#include "client/entity/kinds/Pet.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/settings/EntityConfig.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/config/OptionInterface.h"
#include "engine/core/Attempt.h"

namespace client {
namespace {

const actor_attr* PlayerRecord(const Creature& creature) {
    return dynamic_cast<const actor_attr*>(creature.EntityAttr());
}
bool HasSocialBit(const Creature& creature, int bit) {
    const actor_attr* record = PlayerRecord(creature);
    return record && record->socialMask() >> bit & 1;
}

}  // namespace

bool ICreature::IsEnemy(const ICreature& other) const {
    return EntityDefines::IsEnemy(campValue(), other.campValue());
}
bool ICreature::IsFriendly(const ICreature& other) const {
    return EntityDefines::IsFriendly(campValue(), other.campValue());
}

bool EntitySystem::SceneObject::IsAttackable(const SceneObject& target) const {
    return target.IsSelectable() && !target.IsDead() && IsEnemy(target);
}

bool EntityDefines::IsNotAttackable(const Creature& mainEnt, const Creature& ent) {
    if (const EntityCollideFilter filter = m_EntityCollideFilterLuaFunc) {
        bool refuses = false;  // as one that fails: who asks is in the middle of a blow
        Attempt("who may be attacked", [&] { refuses = filter(mainEnt.stringHandle(), ent.stringHandle(), 0); });
        return refuses;
    }
    if (!ent.IsEntityOf(TYPE_MONSTER) || !mainEnt.IsEntityOf(TYPE_MAIN_PLAYER)) return false;
    const monsterconfig* config = ent.monsterConfig();
    const actor_attr* player = PlayerRecord(mainEnt);
    return config && player && OptionInterface::IsMonsterTypesAboutTried(config->monsterType) &&
           player->tired_value() >= OptionInterface::Max_Tired_Value;
}

// ---- camps

void EntityDefines::Init() {
    EntityEnemy[MainPlayerAndPetCampValue] = EnemyPlayerCampValue | EnemyNPCValue;
    EntityFriendly[MainPlayerAndPetCampValue] = MainPlayerAndPetCampValue;
    EntityNeutralOrFriendly[MainPlayerAndPetCampValue] = NeutralOrFriendlyCampValue;
    SetMonsterEntityTypes({TYPE_MONSTER, TYPE_HUMAN_MONSTER});
}

void EntityDefines::SetEntityRelationFlags(int mode, int key, int campValue) {
    Relation& relation = mode == 0 ? EntityFriendly : mode == 1 ? EntityNeutralOrFriendly : EntityEnemy;
    relation[key] = campValue;
}

int EntityDefines::Related(const Relation& relation, int camp) {
    auto found = relation.find(camp & CampMaskValue);
    return found == relation.end() ? 0 : found->second;
}

// ---- who belongs together

bool EntityDefines::IsSameTeam(const Creature& p0, const Creature& p1) {
    const actor_attr *a = PlayerRecord(p0), *b = PlayerRecord(p1);
    return a && b && a->teamId() != 0 && a->teamId() == b->teamId();
}
bool EntityDefines::IsSameGuild(const Creature& p0, const Creature& p1) {
    const actor_attr *a = PlayerRecord(p0), *b = PlayerRecord(p1);
    return a && b && a->guildId() != 0 && a->guildId() == b->guildId();
}
bool EntityDefines::IsSameServer(const Creature& p0, const Creature& p1) {
    const actor_attr *a = PlayerRecord(p0), *b = PlayerRecord(p1);
    return a && b && a->serverid() == b->serverid();
}
bool EntityDefines::IsSameStandPoint(const Creature& p0, const Creature& p1) {
    const int a = p0.GetAttrInt(creature_def::P_STAND_POINT), b = p1.GetAttrInt(creature_def::P_STAND_POINT);
    return a == b || a == -1 || b == -1;
}

bool EntityDefines::IsGrayName(const Creature& p0) {
    return HasSocialBit(p0, 7);
}
bool EntityDefines::IsRedName(const Creature& p0) {
    return HasSocialBit(p0, 8);
}

// ---- monsters

int Monster::GetCampValueByMonsterType() const {
    const monstertype* type = typeconfig();
    return !type || type->camp < 1 ? EntityDefines::EnemyNPCValue : ShiftLeft(1, type->camp);
}

int Monster::CampAgainst(int playerStandPoint) const {
    if (StandPoint() != playerStandPoint) return EntityDefines::EnemyNPCValue;
    return playerStandPoint == 0 ? GetCampValueByMonsterType() : EntityDefines::NeutralCampValue;
}

void Monster::SetMonsterCampValue(int playerStandPoint) {
    SetCampValue(CampAgainst(playerStandPoint));
}
void Monster::SetMonsterCampValue() {
    if (IsEntityOf(TYPE_COLLECTABLE)) return SetCampValue(EntityDefines::NeutralCampValue);
    m_AIGroupID = EntityDefines::AIGroupOthers;
    const Creature* player = EntityManager::MainPlayer();
    SetCampValue(player ? CampAgainst(player->GetAttrInt(creature_def::P_STAND_POINT)) : GetCampValueByMonsterType());
}

int Monster::GetCampType(const Monster& monster) {
    const Creature* player = EntityManager::MainPlayer();
    const int side = player ? player->GetAttrInt(creature_def::P_STAND_POINT) : 0;
    const bool isNeutral = monster.IsEntityOf(TYPE_COLLECTABLE) || (side != 0 && side == monster.StandPoint());
    return isNeutral ? EntityDefines::NeutralCampValue : EntityDefines::EnemyNPCValue;
}

bool Monster::IntAttrChangeHandler(int key, int old_value) {
    const bool isDone = NPCBase::IntAttrChangeHandler(key, old_value);
    if (key == creature_def::P_STAND_POINT && StandPoint() != old_value) SetCampValue(GetCampType(*this));
    return isDone;
}

// ---- players: when one of them joins or leaves a team or a guild, changes sides or his PK mode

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

void OtherPlayer::InitAIProperty() {
    m_CampValue =
        PKModeControl::handlePKModeInPlinth ? PKModeControl::GetCampType(*this) : EntityDefines::NeutralCampValue;
    m_AIGroupID = EntityDefines::AIGroupOthers;
}

void OtherPlayer::RefreshCamp() {
    if (PKModeControl::handlePKModeInPlinth) SetCampValue(PKModeControl::GetCampType(*this));
}

bool OtherPlayer::IntAttrChangeHandler(int key, int old_value) {
    const bool isDone = Avatar::IntAttrChangeHandler(key, old_value);
    if (key == creature_def::P_STAND_POINT && GetAttrInt(key) != old_value) RefreshCamp();
    return isDone;
}
bool OtherPlayer::UIntAttrChangeHandler(int key, uint32_t old_value) {
    const bool isDone = Avatar::UIntAttrChangeHandler(key, old_value);
    const bool decides = key == actor_def::P_TEAM_ID || key == actor_def::P_SOCIAL;
    if (decides && GetAttrUInt(key) != old_value) RefreshCamp();
    return isDone;
}
void OtherPlayer::OnUlongChange(int key, uint64_t new_value, uint64_t old_value) {
    Avatar::OnUlongChange(key, new_value, old_value);
    if (key == actor_def::P_GUILD_ID && new_value != old_value) RefreshCamp();
}

// ---- other players' pets

void OtherPet::InitAIProperty() {
    m_AIGroupID = EntityDefines::AIGroupOthers;
    m_CampValue = EntityDefines::NeutralCampValue;
}

void OtherPet::SetCampValue(int) {
    const EntityConfig* config = EntityDefines::entityConfig();
    const PetJsonConfig* settings = config ? config->FindPetJsonConfig(GetPetType()) : nullptr;
    const Creature* owner = settings && settings->otherPetCampValue != 0 ? Owner() : nullptr;
    const int camp = owner ? owner->campValue() : EntityDefines::NeutralCampValue;
    Pet::SetCampValue(camp);
    const bool canBeHit = settings && settings->canSkillCollide != 0;
    SetCollider2DFlag(canBeHit ? camp | ShiftLeft(1, entityType()) : 0);
}

}  // namespace client
