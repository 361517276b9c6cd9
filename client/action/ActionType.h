// The types of nodes in action graphs, with their numbers in graph files. Types without a class are run as `Idle`.
#pragma once

#include "client/Common.h"

namespace client {

BOOST_DEFINE_FIXED_ENUM_CLASS(
    ActionType, uint16_t, eNone, eParent, Parallel, Sequence, Selector, Switcher, IFCondition, UntilTrue, R0, R1, R2,
    R3, R4, R5, Wait, WaitEx, Idle, SendGameMessage, SendUIMessage, WaitMs, SetActive, RandomArrayNumber, C4, C5,
    RunAnimator, PauseAnimator, SetCreatureVisible, HideCreature, SetCreatureNodeActive, SetDynamicBoneForce,
    SetAnimatorParams, SetAnimatorBoolParam, SetAnimatorFloatParam, SetAnimatorIntParam, SetAnimatorTriggerParam,
    Creature3, Creature4, Creature5, Creature6, Creature7, MoveTo, MoveTweenTo, JumpTween, Sink,
    MoveTweenToChangeDirectionAction, OnTrain, JumpToTarget, AddFlowForce, LockToTargetDir, M5, PlayEffectBase,
    PlayEffectOnSelfActor, PlayEffectOnGameObject, StopEffect, PlayEffectMovement, P1, P2, P3, P4, P5, OnCommandHit,
    Evt0, Evt1, Evt2, Evt3, Evt4, ShakeCamera, PunchCamera, RadialBlurCamera, ZoomCamera, SetCameraParams,
    SwitchToMapCamera, SwitchToSpawnCamera, SetMapCameraDistance, LocalRotateCamera, Cam2, Cam3, Cam4,
    StopThisActionRunner, StartBehaviorTreeInChildren, FadeInShader, FadeOutShader, DissolveShader, Dissolve_Real,
    ReappearShader, SHADER1, SHADER2, SHADER3, SHADER4, SHADER5, BehaviorTreeReference, ReturnSuccess,
    eMakeRuntimeActionManager, EnablePlayerInput, EnableBuff, PlaySoundEffect, StopSoundEffect, SwitchToBornAnimator,
    SwitchToNormalAnimator, GhostMotion, StoryStart, StoryEnd, BulletTime, ActiveTriggeredObj, DeactiveTriggeredObj,
    FindGameObjectsWithTag, Find, SendServerMessage, EnableAnimator, ShowSceneObjects, OnAIManagerEvent,
    SetCreaturePosition, JumpOpen, MoveTweenToVarSpeed, PlayStoryMovie, NotifyOpenScene, StartNewbieLuaGuild, FloatText,
    RunEffectAnimator, EvalIsMonsterType, EvalIsFriendly, EvalIsEnemy, EvalCompareEntityAttrToValue,
    EvalCompareEntityAttrToList, EvalCompareEntityAttrToPlayer, EvalIsEntityType, EvalComparePlayerAttrToValue,
    EvalHasBuff, EvalIsPetKind, Eval_PLACEHOLDER3, Eval_PLACEHOLDER4, Eval_PLACEHOLDER5, Eval_PLACEHOLDER6,
    Eval_PLACEHOLDER7, Eval_PLACEHOLDER8, Eval_PLACEHOLDER9, SendEntityEvent, RestoreCreatureVisible,
    DynamicBusySequence, DynamicParallel, DynamicWait, DynamicSkillHit, DynamicSkillEffect, DynamicSkillActionEffect,
    StartBehaviorTree, VignetteCamera, MapCameraBlender, FindAssignWithTag, PlayEffectOnPosition,
    IsCloseToTargetPosition, IsTrue, ShowOspreyObject, AddForceMapImpact, PlayEffectOnCamera, InvokeLuaMethod)
static_assert(int(ActionType::InvokeLuaMethod) == 154);

constexpr size_t ActionTypeCount = boost::mp11::mp_size<boost::describe::describe_enumerators<ActionType>>::value;

enum class ActionStatus : int32_t { Inactive = 0, Failure = 1, Success = 2, Running = 3, Complete = 4 };

// When a node with this setting is executed: at the start of the run, in its own first tick, or at the end of the run.
enum class eTriggerStage : int32_t { eAwake = 0, eStart = 1, eComplete = 2 };
BOOST_DESCRIBE_ENUM(eTriggerStage, eAwake, eStart, eComplete)

// What happens at the end of the run to an object that a step has shown or hidden: nothing, it is shown, it is hidden,
// or its previous state is restored.
enum class eCompleteBoolFlag : int32_t { eNone = 0, eTrue = 1, eFalse = 2, eRestore = 3 };
BOOST_DESCRIBE_ENUM(eCompleteBoolFlag, eNone, eTrue, eFalse, eRestore)

}  // namespace client
