#include "client/entity/kinds/Pet.h"

#include "client/actor/model/Actor.h"
#include "client/entity/looks/HUDModule.h"
#include "client/entity/models/MonsterModel.h"
#include "client/entity/models/PlayerAvatarModel.h"
#include "client/entity/settings/EntityConfig.h"
#include "client/script/ColorSettings.h"

namespace client {

// ---- owner

const Creature* Pet::Owner() const {
    Creature* owner = nullptr;
    return FindOwner(owner) ? owner : nullptr;
}
int Pet::collider2DLogicFlag() const {
    const Creature* owner = Owner();
    return owner ? owner->collider2DLogicFlag() : 0;
}
uint32_t Pet::serverTeamID() const {
    const Creature* owner = Owner();
    return owner ? owner->serverTeamID() : 0;
}

void Pet::SetEntityAttr(CountedPtr<entity_attr> record) {
    NPCBase::SetEntityAttr(std::move(record));
    if (const int kind = GetAttrInt(monster_def::P_PET_KIND); kind != -1) SetPetType(kind);
}

void Pet::InitProperty() {
    NPCBase::InitProperty();
    m_MonsterID = entityID();
    m_MonsterConfig = MonsterModel::Instance().GetMonster(entityID32());
    if (!m_MonsterConfig) LogError("unable to find monster config id {0}", entityID());
}
void Pet::InitAIProperty() {
    if (const actorinitconfig* people = PlayerAvatarModel::GetAvatarDefault(1))
        SetDefaultMoveSpeed(float(people->moveSpeed) * EntityDefines::CMETER_TO_METER);
}

// ---- attributes

bool Pet::IntAttrChangeHandler(int key, int old_value) {
    const bool isDone = NPCBase::IntAttrChangeHandler(key, old_value);
    const int now = GetAttrInt(key);
    if (key == monster_def::P_MONSTER_WEAPON) {
        if (now != old_value) ChangeWeapon(now);
    } else if (key == monster_def::P_THRONE_TYPE) {
        if (now != old_value) ChangeLook(eOutfitParts::THRONE, now);
    } else {
        return isDone;
    }
    return true;
}
bool Pet::UIntAttrChangeHandler(int key, uint32_t) {
    if (key != monster_def::P_PET_COLOR) return false;
    SetNameColorWithAttr();
    return true;
}

// ---- death

bool Pet::CommandDead(bool kick, int dispear, int64_t killer) {
    SetHUDEnable(false, HideEntityReasonFlag::Dead);
    StopMove(false, true);
    DoNormalCommandDead(kick, dispear, false, 0, killer);
    m_IsDeadCommandRunning = m_HasDied = true;
    SetShadowEnable(false, HideEntityReasonFlag::Dead);
    return true;
}

void Pet::DoNormalCommandDead(bool kick, int dispear, bool, float, int64_t) {
    const float stays = m_MonsterConfig ? DespawnTime(*m_MonsterConfig, dispear) : 0;
    if (stays <= 0) return;
    NPCBase::DoNormalCommandDead(kick, dispear, m_MonsterConfig->isBaiShi, stays, 0);
}

void Pet::DespawnSelf_Impl(float delay) {
    EndBuffs();
    NPCBase::DespawnSelf_Impl(delay);
}

// ---- name, in the colour that its owner has chosen

void Pet::SetHUDName(const std::string& name, bool fadeout) {
    NPCBase::SetHUDName(name, fadeout);
    SetNameColorWithAttr();
}

void Pet::SetNameColorWithAttr() {
    if (const uint32_t color = GetAttrUInt(monster_def::P_PET_COLOR))
        sign().SetNameColor(ColorSettings::Instance().GetColor(std::to_string(color)));
}

// ---- OtherPet: a pet of another player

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
