#include "client/actor/animation/ActorAnimControl.h"

#include "client/actor/animation/IClipEvents.h"
#include "client/actor/animation/TimeController.h"
#include "client/common/TransformUtil.h"
#include "client/scene/groundevents/GroundEffects.h"
#include "engine/core/Instantiate.h"
#include "engine/core/Log.h"
#include "engine/text/Number.h"
#include "engine/text/Text.h"

namespace client {

using Parameters = ActorStateMachineControllerBase;

// ---- lifecycle

void ActorAnimControl::Awake() {
    m_ThisAnimator = GetComponent<Animator>();
    if (!m_ThisAnimator) return;
    m_DefaultAnimatorCullingMode = m_ThisAnimator->cullingMode;
    if (m_ExtendAnimationGroupLoader) TakeOwnController();
    m_DefaultRuntimeAnimatorController = m_ThisAnimator->controller();
}

void ActorAnimControl::TakeOwnController() {
    m_ExtendAnimationGroupLoaderImpl = std::make_unique<ExtendAnimationGroupLoaderImpl>(
        *m_ExtendAnimationGroupLoader,
        [this](int group, AnimationClipList& clips) { OnExtendAnimationsLoad(group, clips); });
    if (!m_ExtendAnimationGroupLoader->m_AnimatorOverrideController) return;
    m_OwnController = m_ExtendAnimationGroupLoader->m_AnimatorOverrideController->Copy();
    m_ThisAnimator->SetController(m_OwnController);
    if (runtimeAnimatorController.empty()) runtimeAnimatorController.emplace_back();
    runtimeAnimatorController[0] = m_OwnController;
}

// Sets the animator's parameters again, because it loses them when its object is deactivated.
void ActorAnimControl::OnEnable() {
    if (m_FlagID != 0) SetParameter(Parameters::flagHash, m_FlagID);
    if (m_IdleID != 0) SetParameter(Parameters::idleHash, m_IdleID);
    ResetAnimatorRuntimeParameters();
}

// ---- playing animations

void ActorAnimControl::SetAnimationState(int id, bool leave, float speed, bool force) {
    if (id == m_AnimationID && !force) return;
    m_AnimationID = id;
    m_LeaveState = leave;
    auto replaced = m_PlacingAnimation.find(id);
    m_RealAnimationID = replaced == m_PlacingAnimation.end() ? id : replaced->second;
    m_WaitsForClips = !IsAnimationReady(m_PoseID, m_RealAnimationID, false);
    if (m_ThisAnimator && !m_WaitsForClips) Parameters::SetState(*m_ThisAnimator, m_RealAnimationID, leave);
    SetSpeed(speed, false);
    // Delayed, because a controller that has the animation may be set right after this call.
    if (LacksAnimation()) Invoke("EndLackingAnimation", 0);
}
bool ActorAnimControl::LacksAnimation() const {
    return m_AnimationID > 0 && m_ThisAnimator && !Parameters::HasState(*m_ThisAnimator, m_RealAnimationID);
}
// Reports the end of an animation that the controller doesn't have, so that no one waits for it forever.
void ActorAnimControl::EndLackingAnimation() {
    if (LacksAnimation()) OnEndOfAnimation(-1);
}

void ActorAnimControl::SetInteger(int id) {
    m_AnimationID = id;
    auto replaced = m_PlacingAnimation.find(id);
    SetParameter(Parameters::stateIDHash, replaced == m_PlacingAnimation.end() ? id : replaced->second);
}

void ActorAnimControl::SetTrigger(int hash) {
    if (m_ThisAnimator) m_ThisAnimator->SetTrigger(hash);
}
void ActorAnimControl::SetParameter(int hash, bool value) {
    if (m_ThisAnimator) m_ThisAnimator->SetBool(hash, value);
}
void ActorAnimControl::SetParameter(int hash, int value) {
    if (m_ThisAnimator) m_ThisAnimator->SetInteger(hash, value);
}
void ActorAnimControl::SetParameter(int hash, float value) {
    if (m_ThisAnimator) m_ThisAnimator->SetFloat(hash, value);
}

void ActorAnimControl::SetAnimationPose(int pose) {
    m_PoseID = pose;
    if (SupportPose && IsAnimationReady(pose, m_RealAnimationID, false)) SetParameter(Parameters::poseStateHash, pose);
}
void ActorAnimControl::SetAnimationFlag(int flag) {
    m_FlagID = flag;
    if (IsAnimationReady(m_PoseID, m_RealAnimationID, false)) SetParameter(Parameters::flagHash, flag);
}
void ActorAnimControl::SetAnimationIdleID(float value) {
    m_IdleID = value;
    if (IsAnimationReady(m_PoseID, m_RealAnimationID, true)) SetParameter(Parameters::idleHash, value);
}

void ActorAnimControl::SetSpeed(float speed, bool updateAnimator) {
    if (ignoreSpeedChange) return;
    m_curSpeed = speed;
    if (!m_ThisAnimator) return;
    TimeControllerUtils::SetSpeed(*m_ThisAnimator, speed);
    if (updateAnimator) m_ThisAnimator->Advance(0);
}

void ActorAnimControl::RunAnimatorWithName(const std::string& state, int layer) {
    if (!m_ThisAnimator) return;
    m_ThisAnimator->Play(state, layer);
    m_ThisAnimator->Advance(0);
}
void ActorAnimControl::EnabledAnimator(bool value) {
    if (m_ThisAnimator) m_ThisAnimator->SetEnabled(value);
}
void ActorAnimControl::ForceUpdate(float seconds) {
    if (m_ThisAnimator && sceneObject().activeInHierarchy()) m_ThisAnimator->Advance(seconds);
}
void ActorAnimControl::SetAnimationCullMode(int mode) {
    if (m_ThisAnimator) m_ThisAnimator->cullingMode = mode;
}

void ActorAnimControl::OnEndOfAnimation(int id) {
    if (m_WaitsForClips) return;  // the event belongs to the previous animation
    m_AnimationID = id;
    if (const auto call = onEndOfAnimation) call(id);
}

// ---- resetting and restoring the state

void ActorAnimControl::WritePose() {
    if (SupportPose) SetParameter(Parameters::poseStateHash, m_PoseID);
}

void ActorAnimControl::SetAnimatorRuntimeParameters(int id, bool leave, float speed) {
    WritePose();
    SetTrigger();
    SetAnimationState(id, leave, speed, true);
}

void ActorAnimControl::ResetRunAnimatorParameters() {
    m_PoseID = m_FlagID = m_AnimationID = m_RealAnimationID = 0;
    m_IdleID = 0;
    m_LeaveState = m_WaitsForClips = false;
    SetCombinedBodyPartAnimatorType({});
}
void ActorAnimControl::ResetAnimatorParameters() {
    ResetRunAnimatorParameters();
    if (m_ThisAnimator) CommonHelper::ResetAnimatorParameters(*m_ThisAnimator);
}

void ActorAnimControl::SetCombinedBodyPartAnimatorType(std::vector<int> parts) {
    const std::vector<int> before = std::exchange(m_CombinedBodyPartAnimatorType, std::move(parts));
    EntityCombineBodyConfig* config = combinedBodies();
    if (!config || !m_ThisAnimator) return;
    for (int part : before) config->Reset(part, *m_ThisAnimator);
    for (int part : m_CombinedBodyPartAnimatorType) config->Apply(part, *m_ThisAnimator);
}

// ---- animator controllers

bool ActorAnimControl::SetRuntimeAnimatorController(const std::string& nameTag) {
    if (!m_ThisAnimator || runtimeAnimatorController.empty()) return false;
    for (size_t i = 0; i < runtimeAnimatorController.size() && !nameTag.empty(); ++i) {
        const Strong<RuntimeAnimatorController>& each = runtimeAnimatorController[i];
        if (!each) {
            LogError(
                "{}模型ActorAnimControl脚本上‘动画用切换:[0正常1进场]’列表有空内容。 "
                "模型导出问题，确认后重新导出模型。第:{}个内容为空",
                name(), i + 1);
            break;
        }
        if (each->name().find(nameTag) == std::string::npos) continue;
        if (m_ThisAnimator->controller() != each.get()) m_ThisAnimator->SetController(each);
        m_RuntimeAnimatorControllerIndex = int(i);
        return true;
    }
    return SetDefaultRuntimeAnimatorController();
}

bool ActorAnimControl::SetDefaultRuntimeAnimatorController() {
    if (!m_ThisAnimator || m_RuntimeAnimatorControllerIndex == 0) return false;
    UseNormalController();
    return true;
}
void ActorAnimControl::RestoreOwnController() {
    givenController_ = nullptr;
    UseNormalController();
}
void ActorAnimControl::UseNormalController() {
    m_RuntimeAnimatorControllerIndex = 0;
    const auto& normal = givenController_ ? givenController_ : m_DefaultRuntimeAnimatorController;
    if (m_ThisAnimator && m_ThisAnimator->controller() != normal.get()) m_ThisAnimator->SetController(normal);
}

void ActorAnimControl::SetRuntimeAnimatorController(int index) {
    const bool isKnown = index >= 0 && index < int(runtimeAnimatorController.size());
    if (!m_ThisAnimator || index == m_RuntimeAnimatorControllerIndex || !isKnown) return;
    const Strong<RuntimeAnimatorController> controller =
        index == 0 && givenController_ ? givenController_ : runtimeAnimatorController[size_t(index)];
    if (!controller) return;
    m_ThisAnimator->SetController(controller);
    m_RuntimeAnimatorControllerIndex = index;
    SetAnimationState(m_AnimationID, false, 1, true);
}

void ActorAnimControl::SetRuntimeAnimatorController(RuntimeAnimatorController& controller) {
    if (!m_ThisAnimator) m_ThisAnimator = GetComponent<Animator>();
    givenController_ = &controller;
    if (m_ThisAnimator) m_ThisAnimator->SetController(&controller);
}

// ---- clips that are loaded on demand

bool ActorAnimControl::IsAnimationReady(int pose, int state, bool checkIdleWeight) {
    return !m_ExtendAnimationGroupLoaderImpl ||
           m_ExtendAnimationGroupLoaderImpl->IsAnimationReady(pose, state, checkIdleWeight);
}
void ActorAnimControl::PreloadExtendAnimations() {
    if (m_ExtendAnimationGroupLoaderImpl) m_ExtendAnimationGroupLoaderImpl->PreloadExtendAnimations();
}

void ActorAnimControl::OnExtendAnimationsLoad(int group, AnimationClipList& clips) {
    if (m_OwnController) {
        const auto& fresh = clips.animationClipLookup();
        std::vector<AnimatorOverrideController::Pair> pairs = m_OwnController->pairs();
        for (AnimatorOverrideController::Pair& pair : pairs)
            if (auto found = fresh.find(pair.original.get()); found != fresh.end())
                pair.replacement = dynamic_cast<AnimationClip*>(found->second.get());
        m_OwnController->overrides = std::move(pairs);
    }
    const bool needsIdleClips = m_IdleID != 0;  // asking for them loads them
    if (IsAnimationReady(m_PoseID, m_RealAnimationID, needsIdleClips)) SetParameter(Parameters::idleHash, m_IdleID);
    if (m_ExtendAnimationGroupLoader->GetGroupID(m_PoseID, m_RealAnimationID) != group || !m_ThisAnimator) return;
    m_WaitsForClips = false;
    WritePose();
    SetParameter(Parameters::flagHash, m_FlagID);
    SetParameter(Parameters::idleHash, m_IdleID);
    Parameters::SetState(*m_ThisAnimator, m_RealAnimationID, m_LeaveState);
    Invoke("EndLackingAnimation", 0);  // even with the new clips, the controller may lack the animation
}

// ---- events from clips

void ActorAnimControl::SetupActorAnimEventHandler(int entityType) {
    if (auto* listener = GetComponent<IClipEvents>()) listener->SetEntityType(entityType);
}

MapEventGroundEffectControllerBase* ActorAnimControl::GroundEffects() {
    if (!m_FootMarkEffectController)
        m_FootMarkEffectController = sceneObject().GetComponentInParent<MapEventGroundEffectControllerBase>();
    return m_FootMarkEffectController->get();
}
const IGroundEffectTranslator& ActorAnimControl::GroundTranslator() const {
    auto* own = dynamic_cast<const IGroundEffectTranslator*>(m_GroundEffectTranslatorAsset.get());
    return own ? *own : EmptyGroundEffectTranslator::empty;
}

void ActorAnimControl::OnGroundEffectEventBack(int type) {
    if (auto* ground = GroundEffects()) ground->ShowFootEffect(type, GroundTranslator());
}

void ActorAnimControl::OnGroundEffectEventBackEx(const std::string& forwardRightType) {
    auto* ground = GroundEffects();
    const std::vector<std::string> parts = Split(forwardRightType, ',');
    if (!ground || parts.size() < 2) return;
    const std::optional<float> forward = ParseNumber<float>(parts[0]), right = ParseNumber<float>(parts[1]);
    const std::optional<int> type = parts.size() > 2 ? ParseNumber<int>(parts[2]) : 0;
    if (forward && right && type) ground->ShowFootEffect(*forward, *right, GroundTranslator(), *type);
}

}  // namespace client
