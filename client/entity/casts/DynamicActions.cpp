#include "client/entity/casts/DynamicActions.h"

#include "client/action/ActionKind.h"

namespace client {

ActionPtr DynamicWaitAction::Create(float seconds) {
    auto node = ActionPool::Alloc<DynamicWaitAction>(ActionType::DynamicWait);
    node->waitTime = seconds;
    return node;
}

ActionPtr DynamicSkillHitAction::Create(std::shared_ptr<CreaturePtr> attacker, Creature& defender,
                                        SkillControllProtocolData& data) {
    auto node = Make<DynamicSkillHitAction>(ActionType::DynamicSkillHit, data);
    node->atkPtr = std::move(attacker);
    node->defPtr = defender.creaturePtr();
    node->hitCenter = defender.GetHitMassCenter();
    return node;
}
ActionStatus DynamicSkillHitAction::OnUpdate() {
    auto* defender = dynamic_cast<Creature*>(defPtr->rawObject());
    if (atkPtr->IsVaild() && defPtr->IsVaild() && defender)
        SkillEffectActionPlayer::PlayHitEffectAndHitReactionImmediate_Impl(*defender, *data->skillAction, hitCenter,
                                                                           atkPtr);
    return ActionStatus::Success;
}
void DynamicSkillHitAction::OnReset() {
    atkPtr = defPtr = nullptr;
    data = nullptr;
    DynamicAction::OnReset();
}

ActionPtr DynamicSkillEffectAction::Create(SkillShot shot, SkillControllProtocolData& data) {
    auto node = Make<DynamicSkillEffectAction>(ActionType::DynamicSkillEffect, data);
    shot.caster = data.casterPtr;
    shot.skill = data.skillConfig;
    shot.action = data.skillAction;
    shot.world = data.entityWorld;
    node->shot_ = std::move(shot);
    return node;
}
ActionStatus DynamicSkillEffectAction::OnUpdate() {
    if (shot_.caster->IsVaild()) SkillEffectActionPlayer::PlaySkillActionEffect_Impl(shot_);
    return ActionStatus::Success;
}
void DynamicSkillEffectAction::OnReset() {
    shot_ = {};
    data = nullptr;
    DynamicAction::OnReset();
}

ActionPtr DynamicSkillActionEffectAction::Create(SkillControllProtocolData& data) {
    return Make<DynamicSkillActionEffectAction>(ActionType::DynamicSkillActionEffect, data);
}
ActionStatus DynamicSkillActionEffectAction::OnUpdate() {
    SkillEffectActionPlayer::PlaySkillActionEffect(*data);
    return ActionStatus::Success;
}
void DynamicSkillActionEffectAction::OnReset() {
    data = nullptr;
    DynamicAction::OnReset();
}

void RegisterDynamicActions() {
    RegisterAction<DynamicWaitAction>(ActionType::DynamicWait);
    RegisterAction<DynamicSkillHitAction>(ActionType::DynamicSkillHit);
    RegisterAction<DynamicSkillEffectAction>(ActionType::DynamicSkillEffect);
    RegisterAction<DynamicSkillActionEffectAction>(ActionType::DynamicSkillActionEffect);
}

}  // namespace client
