// Initialization of people, reactions to changed attributes, revival, awakening, and which players attack each other.
#include "client/entity/kinds/Avatar.h"

#include "client/actor/model/Actor.h"
#include "client/entity/commands/LifeCommands.h"
#include "client/entity/creature/CreatureMoments.h"
#include "client/entity/creature/EntityRecord.h"
#include "client/entity/creature/TellGlobally.h"
#include "client/entity/hudrules/HUDCanvasConditionConfig.h"
#include "client/entity/looks/MountModule.h"
#include "client/entity/models/PlayerAvatarModel.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/entity/world/EntityManager.h"

namespace client {

// ---- initialization

void Avatar::Awake() {
    LivingCreature::Awake();
    IntiailzedRegionAttributeModule();
}

void Avatar::InitActor() {
    LivingCreature::InitActor();
    actor()->SetMountLoadCallBack([this](AttachmentSlot& slot, bool) { mount().OnMountCallback(slot); });
    actor()->SetUnMountallBack([this] { CreatureMoments::OnDismounted(*this); });
}

void Avatar::InitProperty() {
    LivingCreature::InitProperty();
    const int job = GetAttrInt(actor_def::P_VOCATION);
    const actorinitconfig* row = PlayerAvatarModel::GetAvatarDefault(job);
    if (!row) {
        LogError("can't find avatarinitconfig by {0} {1}", job, RecordOf(*this).name());
        row = PlayerAvatarModel::GetAvatarDefault(1);
    }
    if (row) {
        SetDefaultMoveSpeed(float(row->moveSpeed) * EntityDefines::CMETER_TO_METER);
        m_DefaultAttackSpeed = float(row->defaultAttackSpeed);
    }
    InitLocationAndSpeed(*EntityAttr());
    SetFacadeVisible(GetAttrInt(actor_def::P_SHOW_INFO), 0);
}

void Avatar::OnInitVisible() {
    LivingCreature::OnInitVisible();
    if (IsDead()) CommandDead(false, 0, 0);
    mount().MountByAttribute(0);
    SetupHUDDisplay(false);
}

// ---- attributes

bool Avatar::IntAttrChangeHandler(int key, int old_value) {
    if (key == actor_def::P_MOUNT)
        mount().MountByAttribute(old_value);
    else if (key == actor_def::P_SHOW_INFO)
        SetFacadeVisible(GetAttrInt(key), old_value);
    else if (key == actor_def::P_PK_VALUE || key == creature_def::C_CAN_BE_ATK_WITH_PLAYER)
        HUDCanvasConditionConfig::MarkAll();
    else
        return LivingCreature::IntAttrChangeHandler(key, old_value);
    return true;
}

bool Avatar::UIntAttrChangeHandler(int key, uint32_t old_value) {
    const bool isDone = LivingCreature::UIntAttrChangeHandler(key, old_value);
    if (key != actor_def::P_SOCIAL) return isDone;
    RefreshHUDCondition();
    return true;
}

void Avatar::OnStateChange(int new_value, int old_value) {
    LivingCreature::OnStateChange(new_value, old_value);
    mount().OnStateChangeCheckMount(new_value, old_value);
}

void Avatar::OnHPChange(uint64_t new_value, uint64_t old_value) {
    LivingCreature::OnHPChange(new_value, old_value);
    SetHUDEnable(true, HideEntityReasonFlag::DontCare);
}

// ---- revival and awakening (transformation into a stronger form)

bool Avatar::CommandRelive() {
    EndDeath();
    auto relive = CommandPool::Spawn<ReliveCommand>();
    relive->Init(*this, eDefaultActionBehaviors::reliveID, CommandDefines::commandPrioritySetting.None);
    RunCommand(std::move(relive));
    mount().MountByAttribute(0);
    return true;
}

void Avatar::PlayAwakeCommand(bool isAwake, int modelId) {
    m_AwakeState = isAwake;
    const bool rides = IsRiding() || (hasActor() && actor()->mountID != 0);  // previews have no ride state
    if (!rides) mount().UnMountInternal(true);                               // restores the weapon if it was hidden
    CommandAwake(isAwake, modelId);
}

bool Avatar::CommandAwake(bool isAwake, int modelId) {
    auto awake = CommandPool::Spawn<AwakeCommand>();
    awake->Init(*this, isAwake, modelId);
    RunCommand(std::move(awake));
    return true;
}

// ---- fights between players: who attacked the local player. For hits of any kind, also by monsters, see
// CreatureMoments::OnHurt.

void Avatar::SetAttackeder(Creature* creature) {
    AttackMainPlayer = true;
    mBeAttackeder = dynamic_cast<Avatar*>(creature);
}

void Avatar::SetAggressor(Avatar& aggressor) {
    if (mAggressor) return;
    mAggressor = &aggressor;
    aggressor.SetAttackeder(this);
    TellGlobally(GlobalEventType::MAIN_PLAYER_ATTACKED, {aggressor.stringHandle()});
}

// Clears each reference to another player before following it, so that the recursion ends if players attack each other
// in a circle.
void Avatar::RelieveAttack() {
    for (Avatar* each = this; each; each = std::exchange(each->mBeAttackeder, nullptr).get()) {
        each->AttackMainPlayer = false;
        const Ref<Avatar> next = each;
        if (Avatar* aggressor = std::exchange(each->mAggressor, nullptr).get()) {
            aggressor->RelieveAttack();
            TellGlobally(GlobalEventType::ATTACK_RELATION_RELIEVE);
        }
        if (!next) return;
    }
}

// ---- ActAvatar

void ActAvatar::InitActor() {
    AddActor();
    TakeRecord();
}
void ActAvatar::OnRespawn() {
    Avatar::OnRespawn();
    TakeRecord();
}
void ActAvatar::TakeRecord() {
    SetEntityAttr(EntityAttribute::Get<actor_attr>());
}

}  // namespace client
