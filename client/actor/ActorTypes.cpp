#include "client/actor/ActorTypes.h"

#include "client/actor/animation/ActorAnimControl.h"
#include "client/actor/animation/ActorAnimPlayableBriskBehaviour.h"
#include "client/actor/animation/AnimationGroupArray.h"
#include "client/actor/animation/AnimatorComponents.h"
#include "client/actor/animation/AppearAnimationBase.h"
#include "client/actor/animation/EnvironmentDrivenAnimator.h"
#include "client/actor/animation/FLookSetTarget.h"
#include "client/actor/animation/FlowObject.h"
#include "client/actor/animation/StateMachineBehaviourEventReceivers.h"
#include "client/actor/animation/StateTriggers.h"
#include "client/actor/animation/TimeController.h"
#include "client/actor/bones/DynamicBoneForce.h"
#include "client/actor/bones/DynamicBoneInclusion.h"
#include "client/actor/bones/DynamicBoneJobRuntimeBrisk.h"
#include "client/actor/ghosts/EffectGhostMotion.h"
#include "client/actor/model/Actor.h"
#include "client/actor/model/ActorBehavior.h"
#include "client/actor/slots/AttachmentBehaviorEffectGroup.h"
#include "client/actor/slots/AttachmentSlotAssetLoader.h"
#include "client/actor/slots/FadeAnimation.h"
#include "client/actor/slots/HPNodeConfig.h"
#include "client/actor/slots/RendererFader.h"
#include "client/actor/slots/WingFaderAnimation.h"
#include "client/common/BehaviorCalls.h"
#include "client/common/components/LifetimeComponents.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/frame/config/AppDataModel_Option.h"
#include "engine/core/Leads.h"
#include "engine/render/SkinnedMeshRenderer.h"

namespace client {
namespace {

void RegisterSlots() {
    Register<FadeAnimation>("ActorSystem.FadeAnimation");
    Register<RendererFader>("ActorSystem.RendererFader");
    Register<AttachmentBehavior>("ActorSystem.AttachmentBehavior").Ignored("sourceFileGUID");
    Register<AttachmentSkinBehavior>("ActorSystem.AttachmentSkinBehavior");
    Register<AttachmentBehaviorEffectGroup>("ActorSystem.AttachmentBehaviorEffectGroup");
    Register<CommonAttachmentBehaviorEffectGroup>("ActorSystem.CommonAttachmentBehaviorEffectGroup");
    Register<AttachmentBehaviorAnimationEvent>("ActorSystem.AttachmentBehaviorAnimationEvent");
    Register<HPNodeConfig>("ActorSystem.HPNodeConfig");
    Register<MaterialListAsset>("ActorSystem.MaterialListAsset");
    Register<RendererFadeAnimationCfg>("ConfigData.RendererFadeAnimationCfg");
    Register<RendererFaderAnimation>("ActorSystem.RendererFaderAnimation");
    Register<WingFaderAnimation>("ActorSystem.WingFaderAnimation");

    const std::string loader = "option.ActorSystem.AttachmentSlotAssetLoader.";
    using Loader = AttachmentSlotAssetLoader;
    AppDataModel_Option::Offer(loader + "modelLoaderSyncLoadFlag", Loader::modelLoaderSyncLoadFlag);
    AppDataModel_Option::Offer(loader + "meshLoaderSyncLoadFlag", Loader::meshLoaderSyncLoadFlag);
    AppDataModel_Option::Offer(loader + "materialLoaderSyncLoadFlag", Loader::materialLoaderSyncLoadFlag);
    AppDataModel_Option::Offer(loader + "animatorLoaderSyncLoadFlag", Loader::animatorLoaderSyncLoadFlag);
}

void RegisterAnimation() {
    Register<ActorAnimControl>("ActorAnimControl");
    Register<AnimationGroup>("AnimationGroup");
    Register<AnimationGroupArray>("AnimationGroupArray");
    Register<ExtendAnimationGroupLoader>("ExtendAnimationGroupLoader");
    Register<ActorStateMachineController>("ActorStateMachineController");
    Register<EndAnimationWhenAnimClipEnd>("EndAnimationWhenAnimClipEnd");
    Register<EndAnimationWhenStateEnter>("EndAnimationWhenStateEnter");
    Register<EndAnimationWhenStateExit>("EndAnimationWhenStateExit");
    Register<EndAnimationWhenMachineExit>("EndAnimationWhenMachineExit");
    Register<StateTriggerWhenClipChange>("StateTriggerWhenClipChange");
    Register<BuffTriggerWhenClipStateChange>("BuffTriggerWhenClipStateChange");
    Leads<BuffTriggerWhenClipStateChange>("buff", {"buffID"});
}

void RegisterMotion() {
    Register<EffectGhostMotion>("EffectGhostMotion");
    Register<GhostFadeOut>("GhostFadeOut");
    Register<AppearAnimationBase>("AppearAnimationBase");
    Register<MountAnimation>("MountAnimation");
    Register<FlowObject>("FlowObject");
    Register<TimeKeeper>("TimeKeeper");
    Register<ClockController>("ClockController");
    Register<ClockControllerProperty>("ClockControllerProperty");
    Register<TimeController>("TimeController");
}

void RegisterStateEvents() {
    Register<StateMachineBehaviourEventDispatcher>("StateMachineBehaviourEventDispatcher");
    Register<StateMachineBehaviourEventReceiverAttachment>("StateMachineBehaviourEventReceiverAttachment");
    Register<StateMachineBehaviourEventReceiverAnimator>("StateMachineBehaviourEventReceiverAnimator");
    Register<StateMachineBehaviourEventReceiverEffectControl>("StateMachineBehaviourEventReceiverEffectControl");
    Register<StateMachineBehaviourTimeEventDispatcher>("StateMachineBehaviourTimeEventDispatcher");
}

void RegisterBones() {
    Register<DynamicBone>("DynamicBone")
        .Ignored("isUseJobSystem", "m_FreezeAxis", "m_ObjectMove", "m_ObjectPrevPosition", "m_ObjectScale", "m_Time");
    Register<DynamicBoneInclusion>("DynamicBoneInclusion");
    Register<DynamicBoneCollider>("DynamicBoneCollider");
    Register<DynamicBonePlaneCollider>("DynamicBonePlaneCollider");
    Register<DynamicBoneForce>("DynamicBoneForce");
    Register<DynamicBoneRuntimeConfig>("DynamicBoneRuntimeConfig");
    Register<DynamicBoneJobConfig>("DynamicBoneJobConfig").Ignored("force");
    Register<DynamicBoneJobRuntimeBrisk>("DynamicBoneJobRuntimeBrisk");
}

void RegisterStage() {
    Register<ActorAnimPlayableBriskBehaviour>("ActorAnimPlayableBriskBehaviour");
    Register<ActorEntryAnimationSettings>("ActorEntryAnimationSettings");
    Register<EnvironmentDrivenAnimatorAsset>("EnvironmentDrivenAnimatorAsset");
    Register<EnvironmentDrivenAnimatorBriskBehaviour>("EnvironmentDrivenAnimatorBriskBehaviour");
    Register<EnvironmentDrivenAnimatorBriskBehaviourTarget>("EnvironmentDrivenAnimatorBriskBehaviourTarget");
    Register<HideMountEffect>("HideMountEffect");
    Register<WeddingNpcAction>("WeddingNpcAction");
    Register<RebindAnimatorOnDisable>("RebindAnimatorOnDisable");
    Register<OneClipAnimatorPlayer>("OneClipAnimatorPlayer");
    Register<AttachmentBehaviorExporterBase>("AttachmentBehaviorExporterBase");
    Register<AttachmentBehaviorExporter>("AttachmentBehaviorExporter");
    Register<AttachmentSkinBehaviorExporter>("AttachmentSkinBehaviorExporter");
    Register<ReplacePrefabComponentBriskBehaviour>("ReplacePrefabComponentBriskBehaviour");
    Register<FLookSetTarget>("ActorSystem.FLookSetTarget");
    Register<FLookAnimatorTarget>("ActorSystem.FLookAnimatorTarget");
    AppDataModel_Option::Offer("option.ActorSystem.FLookSetTarget.enableGlobal", FLookSetTarget::enableGlobal);
}

}  // namespace

void RegisterActorTypes() {
    Register<Actor>("ActorSystem.Actor");
    Register<ActorBehavior>("ActorSystem.ActorBehavior");
    AddBehaviorCalls<ActorBehavior>();
    Register<PoseHeightOffsetScriptableObject>("ActorSystem.PoseHeightOffsetScriptableObject");
    // Animators of effects use the same parameters as those of models.
    EffectSystemLocator::animationStateHash = ActorStateMachineControllerBase::stateIDHash;
    EffectSystemLocator::animationStateTriggerHash = ActorStateMachineControllerBase::triggerBreakHash;
    RegisterSlots();
    RegisterAnimation();
    RegisterStateEvents();
    RegisterMotion();
    RegisterBones();
    RegisterStage();
}

}  // namespace client
