// Steps that control the animator of the creature's model: animations by id, poses, parameters, and forces on swinging
// bones.

#include "client/action/ActionKind.h"
#include "client/actor/animation/AnimationWait.h"
#include "client/actor/bones/DynamicBoneForce.h"
#include "client/actor/model/Actor.h"
#include "client/entity/commands/Command.h"
#include "client/entity/creature/Creature.h"
#include "client/steps/Steps.h"
#include "engine/animation/Animation.h"
#include "engine/animation/Animator.h"
#include "engine/core/Leads.h"

namespace client {
namespace {

// Starts an animation and, if wanted, stays active until it ends. OnStart begins the wait and
// OnUpdate polls it. SetAnimatorParamsAction replaces OnStart but relies on the same `wait_`,
// `hasFailed_` and OnUpdate.
class RunAnimatorAction : public Action {
public:
    ActionVariable<int> AnimationID;
    ActionVariable<float> AnimationSpeed;
    // Without WaitAnimationUtilEnd the step succeeds at its first update, while the animation may
    // still be playing.
    bool WaitAnimationUtilEnd = false, LeaveToIdle = false;
    // Applies the animation in this frame, advanced by `forceUpdateAnimatorInterval` seconds.
    bool isForceUpdateAnimator = false;
    float forceUpdateAnimatorInterval = 0;
    BOOST_DESCRIBE_CLASS(RunAnimatorAction, (Action),
                         (AnimationID, AnimationSpeed, WaitAnimationUtilEnd, LeaveToIdle, isForceUpdateAnimator,
                          forceUpdateAnimatorInterval),
                         (), ())

protected:
    void OnStart() override {
        // Assigned on every start, so a failure doesn't stick if the step is started again.
        hasFailed_ = !m_Creature || !m_Creature->hasActor();
        if (hasFailed_) return;
        m_Creature->RunAnimator(AnimationID, LeaveToIdle, AnimationSpeed);
        if (isForceUpdateAnimator) m_Creature->actor()->ForceUpdateAnimator(forceUpdateAnimatorInterval);
        // Must follow RunAnimator, so that the wait begins with the id the creature reports after
        // the request and not with the one before it.
        wait_.Begin(m_Creature->CurrentAnimationID());
    }
    ActionStatus OnUpdate() override {
        // Must come first: after a failed start m_Creature may be null, and the lines below use
        // it.
        if (hasFailed_) return ActionStatus::Failure;
        const Actor* actor = m_Creature->actor();
        // The model may be gone since the start, so the wait can receive a null animator.
        const Animator* body = actor ? actor->actorAnimator() : nullptr;
        const bool isPlaying = WaitAnimationUtilEnd && wait_.GoesOn(m_Creature->CurrentAnimationID(), body);
        return isPlaying ? ActionStatus::Running : ActionStatus::Success;
    }
    bool hasFailed_ = false;
    AnimationWait wait_;
};

// Sets a pose and then starts the walk animation, the given animation or none. Waiting is left to
// the inherited OnUpdate.
class SetAnimatorParamsAction : public RunAnimatorAction {
public:
    int poseID = -1;  // below 0: the pose with the highest priority
    bool poseTrigger = false;
    bool postCustomSet = false;  // not used
    int checkFlag = 0;           // 1: a walking creature keeps its walk animation
    BOOST_DESCRIBE_CLASS(SetAnimatorParamsAction, (RunAnimatorAction), (poseID, poseTrigger, postCustomSet, checkFlag),
                         (), ())

private:
    void OnStart() override {
        // Unlike in the base class, a missing model doesn't make this step fail.
        hasFailed_ = false;
        if (poseID < 0)
            m_Creature->SetAnimatorHighestPriorityPose(true);
        else
            m_Creature->SetAnimatorPose(poseID, poseTrigger);
        // The walk takes precedence: with checkFlag 1 and a moving creature, AnimationID is
        // ignored. Only the lowest bit counts, so 3 acts like 1 and 2 like 0. A negative
        // AnimationID starts nothing and leaves just the change of pose.
        if ((checkFlag & 1) && m_Creature->IsMoving())
            m_Creature->RunWalkAnimator();
        else if (const int animation = AnimationID; animation >= 0)
            m_Creature->RunAnimator(animation, LeaveToIdle, AnimationSpeed);
        // Also runs if no animation was started here. With WaitAnimationUtilEnd the step then
        // waits for whichever animation is current.
        wait_.Begin(m_Creature->CurrentAnimationID());
    }
};

// ---- animator parameters

class SetAnimatorParamBaseAction : public Action {
public:
    ActionVariable<bool> exeOnComplete;    // executes at the end of the run instead of when the node is reached
    ActionVariable<bool> checkEnterStart;  // if `exeOnComplete` is set: executes only if the run has reached the node
    // If the name is empty, the step has no effect but still succeeds.
    ActionVariable<std::string> paramKey;
    // Makes the model take over the new parameter at once, without advancing its animation, as the
    // interval passed is 0.
    bool isForceUpdateAnimator = false;
    BOOST_DESCRIBE_CLASS(SetAnimatorParamBaseAction, (Action),
                         (exeOnComplete, checkEnterStart, paramKey, isForceUpdateAnimator), (), ())

protected:
    // Called only by Set(), which has made sure that there is a model and has hashed the name.
    // Subclasses just decide what kind of parameter to write.
    virtual void SetAnimatorParamImpl(Actor& model, int hash) = 0;

private:
    // The checks stand here and not in OnStart because this may run at the end of the run, when
    // the model that was there at the start may be gone.
    void Set() {
        const std::string key = paramKey;
        if (key.empty() || !m_Creature || !m_Creature->hasActor()) return;
        SetAnimatorParamImpl(*m_Creature->actor(), Animator::StringToHash(key));
        if (isForceUpdateAnimator) m_Creature->actor()->ForceUpdateAnimator(0);
    }
    void OnStart() override {
        // The counterpart of OnActionRunnerComplete: `exeOnComplete` decides which of the two
        // calls Set(), so the parameter isn't written at both moments.
        if (!exeOnComplete) Set();
    }
    ActionStatus OnUpdate() override { return ActionStatus::Success; }
    void OnActionRunnerComplete() override {
        // Without `checkEnterStart` the parameter is set even if the run ended before it reached
        // this node, which suits values that must be reset in any case.
        if (exeOnComplete && (!checkEnterStart || m_HasActionStarted)) Set();
    }
};

// T determines both the type of the setting and the type handed to the model's SetParameter.
template <class T>
class SetAnimatorParamAction : public SetAnimatorParamBaseAction {
public:
    ActionVariable<T> paramValue;
    BOOST_DESCRIBE_CLASS(SetAnimatorParamAction, (SetAnimatorParamBaseAction), (paramValue), (), ())

private:
    void SetAnimatorParamImpl(Actor& model, int hash) override { model.SetParameter(hash, paramValue.Get()); }
};

// A trigger has no value, so the inherited name is all this step needs.
class SetAnimatorTriggerParamAction : public SetAnimatorParamBaseAction {
public:
    BOOST_DESCRIBE_CLASS(SetAnimatorTriggerParamAction, (SetAnimatorParamBaseAction), (), (), ())

private:
    void SetAnimatorParamImpl(Actor& model, int hash) override { model.SetTrigger(hash); }
};

// ---- animator controllers

class SwitchToBornAnimatorAction : public Action {
public:
    ActionVariable<int> mBornAnimatorIndex;
    float mSpeed = 1;
    bool m_AwakeCall = false;  // executes at the start of the run
    BOOST_DESCRIBE_CLASS(SwitchToBornAnimatorAction, (Action), (mBornAnimatorIndex, mSpeed, m_AwakeCall), (), ())

private:
    // Called either at the start of the run or when the node is reached, never at both, depending
    // on m_AwakeCall.
    void Switch() {
        if (!m_Creature->hasActor()) return;
        constexpr int alwaysAnimate = 0;
        // Index 1 selects the controller by the name "Born"; all other indices are passed on as
        // numbers.
        if (mBornAnimatorIndex == 1)
            m_Creature->SwitchToAnimator("Born", alwaysAnimate);
        else
            m_Creature->SwitchToBornAnimator(mBornAnimatorIndex, 0);
        m_Creature->actor()->SetSpeed(mSpeed, false);
    }
    void OnAwake() override {
        // Runs whether or not the run later reaches this node. OnStart then skips the switch, so
        // that it isn't done twice.
        if (m_AwakeCall) Switch();
    }
    void OnStart() override {
        if (!m_AwakeCall) Switch();
    }
    ActionStatus OnUpdate() override { return ActionStatus::Success; }
};

// Has no option for the start of the run: it switches only when the node is reached.
class SwitchToNormalAnimatorAction : public Action {
public:
    BOOST_DESCRIBE_CLASS(SwitchToNormalAnimatorAction, (Action), (), (), ())

private:
    void OnStart() override { m_Creature->SwitchToNormalAnimator(); }
    ActionStatus OnUpdate() override { return ActionStatus::Success; }
};

// Works on the object given as input, not on the creature's model. An Animator takes precedence;
// an Animation component is used only if the object has no Animator. An empty input or an object
// with neither is left alone, and the step still succeeds.
class EnableAnimatorAction : public Action {
public:
    ActionVariable<Ref<engine::SceneObject>> InputGameObject;
    BOOST_DESCRIBE_CLASS(EnableAnimatorAction, (Action), (InputGameObject), (), ())

private:
    void OnStart() override {
        const Ref<engine::SceneObject> object = InputGameObject;
        if (!object) return;
        if (auto* animator = object->GetComponent<Animator>()) {
            animator->SetEnabled(true);
        } else if (auto* animation = object->GetComponent<Animation>()) {
            animation->SetEnabled(true);
            animation->Play();
        }
    }
    ActionStatus OnUpdate() override { return ActionStatus::Success; }
};

// Applies a force to those bone chains of the model whose flags share a bit with `forceFlag`.
class SetDynamicBoneForceAction : public Action {
public:
    // A bit mask: 6 reaches chains with the flags 2, 4 or 3, but not 1. The default 0 reaches
    // none.
    int forceFlag = 0;
    Vec3 forceVec;
    float forceDuration = 0;
    bool isWorldForce = false;
    BOOST_DESCRIBE_CLASS(SetDynamicBoneForceAction, (Action), (forceFlag, forceVec, forceDuration, isWorldForce), (),
                         ())

private:
    void OnStart() override {
        for (DynamicBoneForce* force : m_Creature->sceneObject().GetComponentsInChildren<DynamicBoneForce>())
            if (force->forceFlag & uint32_t(forceFlag)) force->ApplyForce(forceVec, forceDuration, isWorldForce);
    }
    // The step doesn't wait for `forceDuration`: it succeeds while the force may still be acting.
    ActionStatus OnUpdate() override { return ActionStatus::Success; }
};

}  // namespace

// Assigns the classes above to their action types. The base class of the parameter steps is
// abstract and therefore isn't registered itself.
void RegisterAnimatorSteps() {
    RegisterAction<SetDynamicBoneForceAction>(ActionType::SetDynamicBoneForce);
    RegisterAction<RunAnimatorAction>(ActionType::RunAnimator);
    Leads<RunAnimatorAction>("animation", {"AnimationID"});
    RegisterAction<SetAnimatorParamsAction>(ActionType::SetAnimatorParams);
    // The template argument must fit the action type, because it decides which type of value the
    // step reads and passes to the model.
    RegisterAction<SetAnimatorParamAction<bool>>(ActionType::SetAnimatorBoolParam);
    RegisterAction<SetAnimatorParamAction<float>>(ActionType::SetAnimatorFloatParam);
    RegisterAction<SetAnimatorParamAction<int>>(ActionType::SetAnimatorIntParam);
    RegisterAction<SetAnimatorTriggerParamAction>(ActionType::SetAnimatorTriggerParam);
    RegisterAction<SwitchToBornAnimatorAction>(ActionType::SwitchToBornAnimator);
    RegisterAction<SwitchToNormalAnimatorAction>(ActionType::SwitchToNormalAnimator);
    RegisterAction<EnableAnimatorAction>(ActionType::EnableAnimator);
}

}  // namespace client
