#include "client/entity/stateeffects/StateEffects.h"

#include "client/action/ActionDefine.h"
#include "client/action/ActionGroupPool.h"
#include "client/action/ActionSystemConfig.h"
#include "client/action/BehaviorActionConfig.h"
#include "client/actor/model/Actor.h"
#include "client/effects/flight/EffectMoves.h"
#include "client/effects/play/EffectObject.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/entity/commands/AnyCommand.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/creature/ExtendUtils.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/tables/BuffEffectTables.h"
#include "engine/core/Lists.h"

namespace client {

// ---- playing an effect

void StateEffectPlayEffect::OnStart(Creature& creature) {
    EffectObject* effect = nullptr;
    if (!EffectSystemLocator::effectManager->PlayEffect(effect, effectID, creature.effectQualityLevel(),
                                                        creature.sceneObject().layer(), LifeTimeType::Custom))
        return GiveUp();
    mEffectPtr = effect->ThisWeakPtr();
    if (!ballistics.empty()) {
        if (EffectMoveBase* flight =
                EffectMoveCreator::CreateAttach(*effect, creature.creaturePtr(), ballistics, flightPath))
            flight->Run();
    } else {
        const Transform* body = creature.hasActor() && creature.actor()->mainAsset()
                                    ? &creature.actor()->mainAsset()->transform()
                                    : nullptr;
        const float size = buffConfig ? buffConfig->effectScale : 0;
        effect->SetLocalScale(size > 0 ? Vec3::one * size : body ? body->localScale() : Vec3::one);
        waitsForPlace_ = !creature.AttachEffectToAttachment(*effect, HPName, attachToAttachmentFailedAction);
    }
    if (!mEffectPtr->IsVaild()) return;
    if (!effectGUID.empty()) effect->userID = EffectSystemLocator::GenerateUserID(creature, effectGUID, layerIndex);
    ExtendUtils::BindAddonData(*effect, creature);
}
void StateEffectPlayEffect::OnStop(bool) {
    if (mEffectPtr->IsVaild()) mEffectPtr->RequestSleep(true);
}

Interrupted StateEffectPlayEffect::WhenInterrupted(const Creature&, float age) const {
    const EffectInfo* info = EffectSystemLocator::effectManager->GetEffectInfo(effectID);
    const bool isOver = info && info->lifetime > 0 && age >= float(info->lifetime) * 0.001f;
    return isOver ? Interrupted::IsOver : Interrupted::BeginsAnew;
}
void StateEffectPlayEffect::FindPlace() {
    if (!waitsForPlace_ || !isPlaying() || !creature().PlaceOnModel(HPName)) return;
    // removes the offset with which the effect was shown above the head
    mEffectPtr->rawObject()->transform().SetLocalPosition(Vec3::zero);
    waitsForPlace_ =
        !creature().AttachEffectToAttachment(*mEffectPtr->rawObject(), HPName, attachToAttachmentFailedAction);
}
bool StateEffectPlayEffect::isLook() const {
    return buffConfig && buffConfig->anyeff_changeBodyMaterial && effectID == buffConfig->anyeff_id;
}

// ---- animation speed

bool StateEffectAnimatorSpeed::Init(const buffconfig& config, bool) {
    animatorSpeed = float(config.animatorSpeed) * 0.01f;
    return true;
}
void StateEffectAnimatorSpeed::OnStart(Creature& creature) {
    Actor* actor = creature.actor();
    if (!actor) return GiveUp();
    before_ = actor->GetSpeed();
    actor->SetSpeed(animatorSpeed, false);
}
void StateEffectAnimatorSpeed::OnStop(bool exit) {
    Actor* actor = creature().actor();
    // If an animation that started in the meantime has set its own speed, that is kept.
    if (actor && !exit && actor->GetSpeed() == animatorSpeed) actor->SetSpeed(before_, true);
}

// ---- scripted behaviour

bool StateEffectBehavior::Init(const buffconfig& config, bool rebuildBody) {
    m_BehaviorID = config.behavior;
    m_IsRebuild = rebuildBody;
    return true;
}
void StateEffectBehavior::OnStart(Creature& creature) {
    auto command = CommandPool::Spawn<AnyCommand>();
    command->Init(creature, m_BehaviorID, 0, 0);
    if (m_IsRebuild)
        command->SetStartCallback(
            [](AnyCommand&, ActionRunner& runner) { runner.SetSharedVariable(B_BUFF_PLAYING, true); });
    m_GUID = command->guid;
    creature.RunCommand(std::move(command));
}
void StateEffectBehavior::OnStop(bool) {
    const Command* running = creature().CurrentMainCommand();
    if (running && running->guid == m_GUID) creature().SetActionModuleSharedVariable(B_BUFF_END, true);
}

// Returns whether the graph, or one that it refers to, uses the variable. `searched`: the names of the graphs that are
// done, since graphs may refer to each other.
static bool Uses(const std::string& graph, int variable, std::set<std::string>& searched) {
    const auto source =
        searched.insert(graph).second ? ActionGroupPool::Instance().GetActionDataSource(graph) : nullptr;
    const std::function<bool(const ActionDataPtr&)> uses = [&](const ActionDataPtr& node) {
        return Contains(node->sharedVariables, variable) || std::ranges::any_of(node->children, std::ref(uses)) ||
               (node->type == ActionType::BehaviorTreeReference &&
                Uses(ActionItems(*node).ReadString(), variable, searched));
    };
    return source && uses(source->rootData);
}
// A behaviour that doesn't wait for the end of its buff ends by itself.
Interrupted StateEffectBehavior::WhenInterrupted(const Creature&, float) const {
    const common_behavior_config* row = ActionSystemConfig::Instance().FindCommon(m_BehaviorID);
    std::set<std::string> searched;
    return row && Uses(row->behavior, B_BUFF_END, searched) ? Interrupted::BeginsAnew : Interrupted::IsOver;
}

// ---- turning

bool StateEffectChangeDir::Init(const buffconfig& config, bool) {
    ChangeTime = float(ValueAt(config.changeDir, 0)) * 0.001f;
    NewDir = float(ValueAt(config.changeDir, 1));
    return true;
}
void StateEffectChangeDir::Face(float degrees) {
    creature().SetDir(degrees);
    creature().SetTargetDir(degrees);
}
void StateEffectChangeDir::OnStart(Creature& creature) {
    OldDir = creature.Dir();
    DeltaDir = OldDir - NewDir;
    if (DeltaDir > 180) DeltaDir -= 360;
    if (DeltaDir < -180) DeltaDir += 360;
}
StateUpdateFlag StateEffectChangeDir::OnUpdate() {
    m_TimePass += creature().localDeltaTime();
    if (m_TimePass <= ChangeTime && ChangeTime > 0) {
        Face(OldDir - m_TimePass / ChangeTime * DeltaDir);
        return StateUpdateFlag::eRunning;
    }
    Face(NewDir);
    return StateUpdateFlag::eDeleteSelf;
}
void StateEffectChangeDir::OnStop(bool exit) {
    if (!exit) Face(NewDir);
}

// ---- animations

bool StateEffectReplaceAnimation::Init(const buffconfig& config, bool) {
    args0 = config.replaceanim;
    return true;
}
void StateEffectReplaceAnimation::OnStart(Creature& creature) {
    for (size_t i = 0; i + 1 < args0.size(); i += 2) creature.ReplaceAnimationID(args0[i], args0[i + 1]);
}
void StateEffectReplaceAnimation::OnStop(bool exit) {
    bool stood = false, walked = false;
    Creature& one = creature();
    for (size_t i = 0; i < args0.size(); i += 2) {
        const int key = args0[i];
        one.RemoveAnimationID(key);
        stood |= key == ActorAnimationID::stand;
        walked |= key == ActorAnimationID::walk && key != ActorAnimationID::stand;
    }
    if (exit) return;
    if (one.StateIsMoving()) {
        if (walked) one.RunAnimator(ActorAnimationID::walk, false, 1);
    } else if (walked || (stood && one.CurrentAnimationID() <= ActorAnimationID::stand)) {
        one.RunAnimator(ActorAnimationID::stand, false, 1);
    }
}

bool StateEffectRunAnimation::Init(const buffconfig& config, bool) {
    args0 = config.runanim;
    return true;
}
int StateEffectRunAnimation::Arg(Args index, int otherwise) const {
    return ValueAt(args0, size_t(index), otherwise);
}
void StateEffectRunAnimation::OnStart(Creature& creature) {
    const int animation = Arg(Animation, -1), pose = Arg(Pose, -1);
    if (!hasPriority()) {
        creature.SetAnimatorPose(pose, false);
        return creature.RunAnimator(animation, false, 1);
    }
    if (pose >= 0) {
        m_PosePriority = std::max(Arg(Priority, -1), -1);
        creature.PushAnimatorPose(pose, m_PosePriority, std::to_string(pose), Arg(Trigger, 0) != 0);
        creature.SetAnimatorHighestPriorityPose(true);
    }
    if (animation >= 0) creature.RunAnimator(animation, Arg(Leave, 1) != 0, SpeedArg(Speed));
}
Interrupted StateEffectRunAnimation::WhenInterrupted(const Creature& creature, float) const {
    if (Arg(Pose, 0) > 0) return Interrupted::BeginsAnew;  // 0 is the usual pose
    return creature.CurrentAnimationID() == Arg(Animation, -1) ? Interrupted::GoesOn : Interrupted::IsOver;
}
void StateEffectRunAnimation::OnStop(bool exit) {
    if (exit) return;
    Creature& one = creature();
    if (hasPriority() && m_PosePriority >= 0) one.PopAnimatorPose(m_PosePriority);
    if (!hasPriority() || m_PosePriority >= 0) one.SetAnimatorHighestPriorityPose(true);
    const int restored = Arg(RestoreAnimation, -1);
    if (restored >= 0 && one.CurrentAnimationID() == Arg(Animation, -1))
        one.RunAnimator(restored, Arg(RestoreLeave, 1) != 0, SpeedArg(RestoreSpeed));
}

// ---- materials and icon

bool StateEffectSwitchMaterial::Init(const buffconfig& config, bool) {
    args0 = config.changeMat;
    return true;
}
void StateEffectSwitchMaterial::OnStart(Creature& creature) {
    for (size_t i = 0; i < args0.size(); ++i) creature.SwitchMaterial(args0[i]);
}
void StateEffectSwitchMaterial::OnStop(bool) {
    for (size_t i = 0; i < args0.size(); ++i) creature().RestoreMaterial();
}

bool StateOverHeadIcon::Init(const buffconfig& config, bool) {
    overHeadIconIndex = config.overheadIcon - 1;
    return true;
}

}  // namespace client
