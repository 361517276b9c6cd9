// Sits beside the animator of every animated model and turns wishes into its parameters.
//
//     control.SetAnimationState(ActorAnimationID::walk, false, 1, true);
//     control.ReplaceAnimationID(ActorAnimationID::walk, 1205);             // this one limps
//     control.SetRuntimeAnimatorController(AnimatorControllerNameTags::Born);
//
// It remembers what was asked last: a model that comes back, or whose clips arrive late, goes on with it.
#pragma once

#include "client/actor/animation/ActorStateMachineControllerBase.h"
#include "client/actor/animation/EntityCombineBodyConfig.h"
#include "client/actor/animation/ExtendAnimationGroupLoader.h"
#include "client/assets/pools/PooledAsset.h"

namespace client {

class ActorAnimEventHandler;
class IGroundEffectTranslator;
class MapEventGroundEffectControllerBase;

// Parts of the names of controllers.
struct AnimatorControllerNameTags {
    static constexpr const char *UIActorScene = "UIActorScene", *Born = "Born", *Default = "";
};

class ActorAnimControl : public Component, public IAnimationStateEvents, public IPooledAssetSpawnPoolEventListener {
public:
    // Of the model.
    std::vector<Strong<RuntimeAnimatorController>> runtimeAnimatorController;  // normal, entrance, others
    bool ignoreSpeedChange = false, SupportPose = true;
    Strong<ExtendAnimationGroupLoader> m_ExtendAnimationGroupLoader;  // some of its clips come when they are needed
    Strong<Asset> m_GroundEffectTranslatorAsset;

    Animator* thisAnimator() const { return m_ThisAnimator.get(); }
    std::function<void(int id)> onEndOfAnimation;

    // The one that plays already is asked for again only with `force`.
    void SetAnimationState(int id, bool leave, float speed, bool force);
    int AnimationID() const { return m_AnimationID; }
    void SetInteger(int id);  // without breaking out of the present one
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

    // One animation in another's place, in this life of the model.
    void ReplaceAnimationID(int keyID, int valueID) { m_PlacingAnimation[keyID] = valueID; }
    void RemoveAnimationID(int keyID) { m_PlacingAnimation.erase(keyID); }

    void SetAnimationCullMode(int mode);
    void RestoreAnimationCullMode() { SetAnimationCullMode(m_DefaultAnimatorCullingMode); }

    // The first whose name contains the tag, else the normal one. Tells whether one was found or put back.
    bool SetRuntimeAnimatorController(const std::string& nameTag);
    void SetRuntimeAnimatorController(int index);
    // One from elsewhere is the normal one, until the model's own is back.
    void SetRuntimeAnimatorController(RuntimeAnimatorController& controller);
    bool SetDefaultRuntimeAnimatorController();
    void RestoreOwnController();

    // Asks again for all that it remembers.
    void ResetAnimatorRuntimeParameters() { SetAnimatorRuntimeParameters(m_AnimationID, m_LeaveState, m_curSpeed); }
    void SetAnimatorRuntimeParameters(int id, bool leave, float speed);
    void ResetAnimatorParameters();     // everything at its beginning
    void ResetRunAnimatorParameters();  // forgets, and leaves the animator as it is
    // Parts that need the whole body to move differently: their parameters are set as long as they are listed.
    void SetCombinedBodyPartAnimatorType(std::vector<int> parts);
    static inline std::function<EntityCombineBodyConfig*()> combinedBodies = [] { return nullptr; };

    // False starts to load what is missing.
    bool IsAnimationReady(int pose, int state, bool checkIdleWeight);
    void PreloadExtendAnimations();

    void SetupActorAnimEventHandler(int entityType);
    void OnEndOfAnimation(int id) override;
    void EndLackingAnimation();  // called with the next update

    // Called by clips.
    void OnGroundEffectEventBack(int type);
    void OnGroundEffectEventBackEx(const std::string& forwardRightType);  // "0.5,1" or "0.5,1,3"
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
    Strong<AnimatorOverrideController> m_OwnController;  // takes the clips that come later
    std::unique_ptr<ExtendAnimationGroupLoaderImpl> m_ExtendAnimationGroupLoaderImpl;
    int m_RuntimeAnimatorControllerIndex = 0;

    int m_AnimationID = 0, m_RealAnimationID = 0;  // asked for, and what plays in its place
    bool m_LeaveState = false, m_WaitsForClips = false;
    float m_curSpeed = 1;
    int m_PoseID = 0, m_FlagID = 0;
    float m_IdleID = 0;
    std::unordered_map<int, int> m_PlacingAnimation;
    std::vector<int> m_CombinedBodyPartAnimatorType;

    std::optional<Ref<MapEventGroundEffectControllerBase>> m_FootMarkEffectController;  // none: not looked for yet
};

}  // namespace client
