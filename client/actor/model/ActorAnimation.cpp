// The animation functions of an actor. Depending on the function, they affect the body, parts with their own animator,
// and the mount.
#include "client/actor/animation/ActorAnimControl.h"
#include "client/actor/animation/ActorAnimationID.h"
#include "client/actor/model/Actor.h"
#include "client/actor/model/ActorModelBuilder.h"

namespace client {

template <class Call>
void Actor::ForEachRidden(Call call) {
    for (Actor* actor = this; actor; actor = actor->m_ActiveMountActor.get()) call(*actor->m_ModelBuilder);
}

// ---- functions that also affect the mount

void Actor::SetAnimator(int animationID, bool leaving) {
    RunAnimator(animationID, leaving, 1);
}
void Actor::RunAnimator(int animationID, bool leaveState, float speed) {
    m_ModelBuilder->SetAnimator(animationID, leaveState, speed, true);
    if (m_ActiveMountActor) m_ActiveMountActor->SetAnimator(animationID, speed, leaveState, false);
}
void Actor::RunStoryAnimator(int animationID, bool leaveState, float speed) {
    if (IsPlayStory()) RunAnimator(animationID, leaveState, speed);
}
void Actor::SetAnimator(int animationID, float speed, bool leave, bool forceChange) {
    ForEachRidden([=](ActorModelBuilder& each) { each.SetAnimator(animationID, leave, speed, forceChange); });
}

template <class Value>
void Actor::SetParameterOfAll(int hashID, Value value) {
    ForEachRidden([=](ActorModelBuilder& each) {
        each.ForEachAnimControl([=](ActorAnimControl& control) { control.SetParameter(hashID, value); });
    });
}
void Actor::SetParameter(int hashID, bool value) {
    SetParameterOfAll(hashID, value);
}
void Actor::SetParameter(int hashID, int value) {
    SetParameterOfAll(hashID, value);
}
void Actor::SetParameter(int hashID, float value) {
    SetParameterOfAll(hashID, value);
}
void Actor::SetLeave(bool leave) {
    SetParameterOfAll(ActorStateMachineControllerBase::boolLeaveHash, leave);
}

void Actor::SetInteger(int animationID) {
    ForEachRidden([=](ActorModelBuilder& each) {
        each.ForEachAnimControl([=](ActorAnimControl& control) { control.SetInteger(animationID); });
    });
}
void Actor::SetSpeed(float speed, bool updateAnimator) {
    ForEachRidden([=](ActorModelBuilder& each) { each.SetSpeed(speed, updateAnimator); });
}
void Actor::SetTrigger(int hashID) {
    ForEachRidden([=](ActorModelBuilder& each) { each.SetTrigger(hashID); });
}
void Actor::RunAnimatorWithName(const std::string& state, int layer, bool reset) {
    ForEachRidden([&](ActorModelBuilder& each) { each.RunAnimatorWithName(state, layer, reset); });
}

// ---- functions that affect only the actor itself

void Actor::SetAnimatorPose(int iPose, bool trigger) {
    m_ModelBuilder->SetAnimatorPose(iPose);
    if (trigger) m_ModelBuilder->ForEachAnimControl([](ActorAnimControl& each) { each.SetTrigger(); });
}
void Actor::PushAnimatorPose(int iPose, int priority, const PoseHeightOffset& heightOffset, bool trigger) {
    m_ModelBuilder->PushAnimatorPose(priority, iPose, heightOffset, trigger);
}
void Actor::PopAnimatorPose(int priority) {
    m_ModelBuilder->PopAnimatorPose(priority, false);
}
void Actor::SetAnimatorHighestPriorityPose(bool trigger) {
    m_ModelBuilder->SetAnimatorHighestPriorityPose(trigger);
}
void Actor::SetAnimatorFlag(int flag) {
    m_ModelBuilder->ForEachAnimControlWithResting([flag](ActorAnimControl& each) { each.SetAnimationFlag(flag); });
}
void Actor::SetAnimatorIdleID(float value) {
    m_ModelBuilder->ForEachAnimControlWithResting([value](ActorAnimControl& each) { each.SetAnimationIdleID(value); });
}
void Actor::StopAnimator() {
    m_ModelBuilder->ForEachAnimControl([](ActorAnimControl& each) { each.StopAnimator(); });
}

void Actor::RefreshAnimatorParameters() {
    SetAnimator(m_Owner && m_Owner->StateIsMoving() ? ActorAnimationID::walk : ActorAnimationID::stand, false);
}
void Actor::ResetAnimator() {
    if (ModelAniamtionID() == ActorAnimationID::walk)
        SetAnimator(ActorAnimationID::walk, false);
    else
        RefreshAnimatorParameters();
}

template <class Key>
void Actor::SwitchController(const Key& key, std::optional<int> cullingMode) {
    m_ModelBuilder->ForEachAnimControl([&](ActorAnimControl& each) { each.SetRuntimeAnimatorController(key); });
    if (!m_ActorAnim) return;
    if (cullingMode)
        m_ActorAnim->SetAnimationCullMode(*cullingMode);
    else
        m_ActorAnim->RestoreAnimationCullMode();
}
void Actor::SwitchToNormalAnimator(int AnimControlID) {
    SwitchController(AnimControlID, std::nullopt);
}
void Actor::SwitchToBornAnimator(int AnimControlID) {
    SwitchController(AnimControlID, 0);
}
void Actor::SwitchToAnimator(int AnimControlID, int mode) {
    SwitchController(AnimControlID, mode);
}
void Actor::SwitchToAnimator(const std::string& AnimControlID, int mode) {
    SwitchController(AnimControlID, mode);
}

// ---- functions that affect only the body

void Actor::SetRuntimeAnimatorController(int RunTimeCtrlID) {
    if (m_ActorAnim) m_ActorAnim->SetRuntimeAnimatorController(RunTimeCtrlID);
}
void Actor::SetAnimatorCullingMode(int mode) {
    if (m_ActorAnim) m_ActorAnim->SetAnimationCullMode(mode);
}
void Actor::ForceUpdateAnimator(float updateTime) {
    if (m_ActorAnim) m_ActorAnim->ForceUpdate(updateTime);
}
void Actor::ResetAnimation() {
    if (m_ActorAnim) m_ActorAnim->ResetAnimatorRuntimeParameters();
}
void Actor::ReplaceAnimationID(int keyID, int valueID) {
    if (m_ActorAnim) m_ActorAnim->ReplaceAnimationID(keyID, valueID);
}
void Actor::RemoveAnimationID(int keyID) {
    if (m_ActorAnim) m_ActorAnim->RemoveAnimationID(keyID);
}

// ---- queries

Animator* Actor::actorAnimator() const {
    return m_ActorAnim ? m_ActorAnim->thisAnimator() : nullptr;
}
int Actor::CurrentAnimationID() const {
    return m_ActorAnim ? m_ActorAnim->AnimationID() : ModelAniamtionID();
}
int Actor::ModelAniamtionID() const {
    return m_ModelBuilder->animationID();
}
float Actor::GetSpeed() const {
    return m_ModelBuilder->animationSpeed();
}
bool Actor::IsAnimationIdle() const {
    return m_ActorAnim && (m_ActorAnim->AnimationID() == 0 || m_ActorAnim->AnimationID() == -1);
}
int Actor::CurrentAnimationPose() const {
    return currentPoseConfig().poseID;
}
const PoseConfig& Actor::standPoseConfig() const {
    return m_ModelBuilder->modelPoseMgr.standPoseConfig();
}
const PoseConfig& Actor::currentPoseConfig() const {
    return m_ModelBuilder->modelPoseMgr.currentPose();
}
const PoseHeightOffset& Actor::poseHeightOffset() const {
    return m_ModelBuilder->modelPoseMgr.heightOffset();
}

}  // namespace client
