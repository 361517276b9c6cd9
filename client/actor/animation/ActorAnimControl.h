// Component beside the animator of each animated model. It translates requests to play an animation into parameters of
// the animator.
//
//     control.SetAnimationState(ActorAnimationID::walk, false, 1, true);
//     control.ReplaceAnimationID(ActorAnimationID::walk, 1205);             // limps instead of walking
//     control.SetRuntimeAnimatorController(AnimatorControllerNameTags::Born);
//
// It remembers the last request and applies it again when the model is reactivated or missing clips have loaded.
#pragma once

#include "client/actor/animation/ActorStateMachineControllerBase.h"
#include "client/actor/animation/EntityCombineBodyConfig.h"
#include "client/actor/animation/ExtendAnimationGroupLoader.h"
#include "client/assets/pools/PooledAsset.h"

namespace client {

class ActorAnimEventHandler;
class IGroundEffectTranslator;
class MapEventGroundEffectControllerBase;

// Parts of the controllers' names.
struct AnimatorControllerNameTags {
    static constexpr const char *UIActorScene = "UIActorScene", *Born = "Born", *Default = "";
};

class ActorAnimControl : public Component, public IAnimationStateEvents, public IPooledAssetSpawnPoolEventListener {
public:
    // Set in the model's template. The controllers are in this order: the normal one, the one for the entrance, others.
    std::vector<Strong<RuntimeAnimatorController>> runtimeAnimatorController;
    bool ignoreSpeedChange = false, SupportPose = true;
    Strong<ExtendAnimationGroupLoader> m_ExtendAnimationGroupLoader;  // lists the clips that are loaded on demand
    Strong<Asset> m_GroundEffectTranslatorAsset;

    Animator* thisAnimator() const { return m_ThisAnimator.get(); }
    std::function<void(int id)> onEndOfAnimation;

    // Plays an animation. Does nothing if it is already playing, unless `force` is set.
    void SetAnimationState(int id, bool leave, float speed, bool force);
    int AnimationID() const { return m_AnimationID; }
    void SetInteger(int id);  // sets the animation's id without interrupting the current animation
    void SetTrigger() { SetTrigger(ActorStateMachineControllerBase::triggerBreakHash); }
    void SetTrigger(int hash);
    void SetLeave(bool leave) { SetParameter(ActorStateMachineControllerBase::boolLeaveHash, leave); }
    void SetAnimationPose(int pose);
    void SetAnimationFlag(int flag);
    void SetAnimationIdleID(float value);
    void SetSpeed(float speed, bool updateAnimator);
    void SetParameter(int hash, bool value);
    void SetParameter(int hash, int value);
    void SetParameter(int hash, float value);
    void RunAnimatorWithName(const std::string& state, int layer);
    void StopAnimator() { EnabledAnimator(false); }
    void EnabledAnimator(bool value);
    void ForceUpdate(float seconds);

    // From now on, plays the animation `valueID` whenever `keyID` is requested, until the model returns to its pool.
    void ReplaceAnimationID(int keyID, int valueID) { m_PlacingAnimation[keyID] = valueID; }
    void RemoveAnimationID(int keyID) { m_PlacingAnimation.erase(keyID); }

    void SetAnimationCullMode(int mode);
    void RestoreAnimationCullMode() { SetAnimationCullMode(m_DefaultAnimatorCullingMode); }

    // Uses the first controller whose name contains the tag, or else the normal one. Returns true if a controller was
    // found or the normal one was restored.
    bool SetRuntimeAnimatorController(const std::string& nameTag);
    void SetRuntimeAnimatorController(int index);
    // Uses an external controller as the normal one, until RestoreOwnController is called.
    void SetRuntimeAnimatorController(RuntimeAnimatorController& controller);
    bool SetDefaultRuntimeAnimatorController();
    void RestoreOwnController();

    // Applies the remembered state again.
    void ResetAnimatorRuntimeParameters() { SetAnimatorRuntimeParameters(m_AnimationID, m_LeaveState, m_curSpeed); }
    void SetAnimatorRuntimeParameters(int id, bool leave, float speed);
    void ResetAnimatorParameters();     // resets the remembered state and the animator
    void ResetRunAnimatorParameters();  // resets the state that this class remembers, but not the animator
    // Sets animator parameters for body parts that change how the whole body moves. Parts that aren't listed any more
    // are reset.
    void SetCombinedBodyPartAnimatorType(std::vector<int> parts);
    static inline std::function<EntityCombineBodyConfig*()> combinedBodies = [] { return nullptr; };

    // Returns whether the clips of an animation are loaded. If they aren't, starts loading them.
    bool IsAnimationReady(int pose, int state, bool checkIdleWeight);
    void PreloadExtendAnimations();

    void SetupActorAnimEventHandler(int entityType);
    void OnEndOfAnimation(int id) override;
    // reports the end of an animation that the controller doesn't have; called in the next update
    void EndLackingAnimation();

    // Show the effect of a footstep on the ground, such as dust. Called by events in the animation clips.
    void OnGroundEffectEventBack(int type);
    // the effect's distance from the model forward and to the right, optionally its type: "0.5,1" or "0.5,1,3"
    void OnGroundEffectEventBackEx(const std::string& forwardRightType);
    void Foot_Ground_FrameEventBack(int) {}
    void Foot_Ground_FrameEventBackEx(const std::string&) {}
    void Foot_Ground_SoundEventBack() {}

    void Awake() override;
    void OnEnable() override;

    BOOST_DESCRIBE_CLASS(ActorAnimControl, (Component),
                         (runtimeAnimatorController, ignoreSpeedChange, SupportPose, m_ExtendAnimationGroupLoader,
                          m_GroundEffectTranslatorAsset, OnGroundEffectEventBack, OnGroundEffectEventBackEx,
                          Foot_Ground_FrameEventBack, Foot_Ground_FrameEventBackEx, Foot_Ground_SoundEventBack,
                          EndLackingAnimation),
                         (), ())

private:
    void TakeOwnController();
    void UseNormalController();
    void OnExtendAnimationsLoad(int group, AnimationClipList& clips);
    void WritePose();
    bool LacksAnimation() const;
    MapEventGroundEffectControllerBase* GroundEffects();
    const IGroundEffectTranslator& GroundTranslator() const;

    Ref<Animator> m_ThisAnimator;
    int m_DefaultAnimatorCullingMode = 0;
    Strong<RuntimeAnimatorController> m_DefaultRuntimeAnimatorController, givenController_;
    // a private copy of the controller, to which clips are added when they are loaded on demand
    Strong<AnimatorOverrideController> m_OwnController;
    std::unique_ptr<ExtendAnimationGroupLoaderImpl> m_ExtendAnimationGroupLoaderImpl;
    int m_RuntimeAnimatorControllerIndex = 0;

    int m_AnimationID = 0, m_RealAnimationID = 0;  // the requested animation, and the one played instead
    bool m_LeaveState = false, m_WaitsForClips = false;
    float m_curSpeed = 1;
    int m_PoseID = 0, m_FlagID = 0;
    float m_IdleID = 0;
    std::unordered_map<int, int> m_PlacingAnimation;
    std::vector<int> m_CombinedBodyPartAnimatorType;

    std::optional<Ref<MapEventGroundEffectControllerBase>> m_FootMarkEffectController;  // empty: not searched yet
};

}  // namespace client
