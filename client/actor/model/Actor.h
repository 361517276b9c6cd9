// The visible model of a creature: a body (the main model) with attached parts, animations, and optionally a mount.
//
//     Actor& actor = object.AddComponent<Actor>();
//     actor.SetOwner(creature);
//     actor.SetBodyLoadCallback(onBody, onPart);
//     actor.LoadMainAsset(1001);                        // loads in the background; the latest call wins
//     actor.LoadAttachment(eBodyParts::HP_WING, 3);     // waits until the body is loaded
//     actor.RunAnimator(ActorAnimationID::walk, false, 1);
//     actor.Mount(2001, true);
//
// All models are placed below the child "modelRoot". The owner must call OnLateUpdate in each frame after all
// animations, OnRecycle when it returns to its pool, and OnRespawn when it is taken from the pool.
#pragma once

#include "client/actor/model/ActorBase.h"
#include "client/actor/model/eBodyParts.h"
#include "client/assets/pools/PooledAsset.h"
#include "client/frame/contracts/UpdateEvents.h"

namespace engine {
class Animator;
class RenderTexture;
class Renderer;
}  // namespace engine

namespace client {

class ActorAnimControl;
class ActorModelBuilder;
class EffectObject;
class FollowCamera;
class IAttachment;
struct PoseConfig;

class Actor : public ActorBase, public EntitySystem::EntityModule::ILateUpdateEvent {
public:
    void SetOwner(IActorOwner& owner);

    // ---- body and parts

    // Loads the body with this id, or body 1 if the id is unknown.
    void LoadMainAsset(int id);
    void LoadMainAsset(const IAttachment& config);
    // Loads only the body; `parts` is ignored.
    void LoadMainAssetWithCombinedSkinMesh(int bodyID, const std::vector<int>& parts);
    // Loads a part. An id below 1 removes it. While the body is loading, the request is queued.
    void LoadAttachment(eBodyParts part, int id);
    void RemoveAttachment(eBodyParts part);
    void RemoveAttachment(const std::string& key);
    // Makes the actor count as not ready until the body with this id has been loaded. Doesn't load it.
    void SetToLoadBodyID(int id);
    // Uses a body that was created elsewhere.
    void SetMainAsset(SceneObject& asset);

    bool IsBodyReady() const;
    bool IsSkeleteonReady() const;
    bool CheckAllAttachmentsIsLoadFinish() const;
    int GetAttachmentID(const std::string& key) const;
    AttachmentSlot* GetAttachmentSlot(eBodyParts part) const;
    Renderer* GetAttachmentRenderer(eBodyParts part) const;
    Transform* GetAttachmentPoint(const std::string& key, bool logError) const;
    bool GetAttachmentPoint(const std::string& key, Transform*& node, bool logError) const;
    Transform* FindNode(const std::string& name) const;  // finds a node below the body by its name or path
    void ForeachAttachment(const std::function<void(AttachmentSlot&)>& call);
    // calls the function for the body and the parts whose kind is in `group`, which consists of bits of eRenderBody
    void FilterAttachment(int group, const std::function<void(AttachmentSlot&)>& call);
    void FilterRenderer(const std::function<void(const std::vector<Ref<Renderer>>&)>& call);
    void HideAttchmentPoint(bool hide, const std::string& key);
    void HideAttchmentPoint(bool hide, eBodyParts part, const std::string& key);
    void HideAllAttachment(bool hide);
    void SetClockID(const std::string& clockID);
    void SetPreloadExtendAnimations(bool flag);

    Transform& modelRoot() const { return *m_ModelRoot; }
    void ResetModelRootRotation() { modelRoot().SetLocalRotation(_modelRoot_rotation); }
    SceneObject* mainAsset() const;
    // Shared, because callbacks may need it after the actor is destroyed.
    const std::shared_ptr<ActorModelBuilder>& actorModelBuilder() const { return m_ModelBuilder; }
    int rendererLOD() const { return m_RendererLOD; }
    void SetRendererLOD(int level);
    // Returns a component of the body. If it is missing, it is added until the body returns to its pool. Returns null
    // if there is no body.
    template <class T>
    T* GetAppearComponent() const {
        SceneObject* body = mainAsset();
        T* present = body ? body->GetComponent<T>() : nullptr;
        if (present || !body) return present;
        auto* owner = body->GetComponent<IPooledAssetOwner>();
        return owner && owner->pooledAsset ? &owner->pooledAsset->template GetOrAddRuntimeComponent<T>() : nullptr;
    }

    // ---- visibility, layers and shadows

    void SetVisible(bool visible);  // also restores the pose and the walk animation when shown
    void SetSelfVisible(bool visible);
    void InitializeRendererLayer(int layer) override;
    void SetRendererLayer(int layer);  // applies to all renderers, including those of the mounts
    void SetModelRootUnVisible();      // hides the actor from all cameras, but keeps it loaded and active
    void EnableShadow(bool cast, bool recv);
    void DisableShadow();
    void ResumeShadow();
    void SetModelSize_Lerp(const Vec3& tagerScale, float duration);

    // Renders the actor into a texture, on a layer of its own. Each caller must call DisableFollowCamera when it no
    // longer needs the texture.
    FollowCamera& SetFollowCameraRenderTexture(RenderTexture* render, int layer);
    void DisableFollowCamera(int targetLayer);

    // Return the effect's handle, or -1 on failure. Attached effects end when the actor is returned to the pool.
    int PlayEffect(const std::string& hangPoint, int effectID, bool attach);
    int PlayEffect(const std::string& hangPoint, int effectID, const Vec3& offset,
                   std::function<void(SceneObject&)> loadCallback, int layer);

    // ---- animation. Unless stated otherwise, calls also affect the mount on which the actor sits.

    ActorAnimControl* actorAnim() const { return m_ActorAnim.get(); }
    Animator* actorAnimator() const;
    int CurrentAnimationID() const;
    int ModelAniamtionID() const;
    bool IsAnimationIdle() const;
    int CurrentAnimationPose() const;
    const PoseConfig& standPoseConfig() const;
    const PoseConfig& currentPoseConfig() const;
    const PoseHeightOffset& poseHeightOffset() const;

    void SetAnimator(int animationID, bool leaving);
    void SetAnimator(int animationID, float speed, bool leave, bool forceChange);
    void RunAnimator(int animationID, bool leaveState, float speed);
    // Plays an animation, but only during a cut-scene. The cut-scene module sets IsPlayStory.
    void RunStoryAnimator(int animationID, bool leaveState, float speed);
    static inline std::function<bool()> IsPlayStory = [] { return false; };
    void SetSpeed(float speed, bool updateAnimator);
    float GetSpeed() const;
    void SetInteger(int animationID);
    void SetLeave(bool leave);
    void SetTrigger(int hashID);
    void RunAnimatorWithName(const std::string& state, int layer, bool reset);
    void SetParameter(int hashID, bool value);
    void SetParameter(int hashID, int value);
    void SetParameter(int hashID, float value);

    // The following functions only affect the actor itself, not its mount.
    void SetAnimatorPose(int iPose, bool trigger);
    void PushAnimatorPose(int iPose, int priority, const PoseHeightOffset& heightOffset, bool trigger);
    void PopAnimatorPose(int priority);
    void SetAnimatorHighestPriorityPose(bool trigger);
    void SetAnimatorFlag(int flag);
    void SetAnimatorIdleID(float value);
    void StopAnimator();
    // plays the walk animation if the model is walking or its owner moves, otherwise the standing one
    void ResetAnimator();
    void RefreshAnimatorParameters();  // plays the walk or the standing animation, depending on whether the owner moves
    void ResetAnimation();
    void SwitchToNormalAnimator(int AnimControlID);
    void SwitchToBornAnimator(int AnimControlID);
    void SwitchToAnimator(int AnimControlID, int mode);
    void SwitchToAnimator(const std::string& AnimControlID, int mode);
    void SetRuntimeAnimatorController(int RunTimeCtrlID);
    void SetAnimatorCullingMode(int mode);
    void ForceUpdateAnimator(float updateTime);
    void ReplaceAnimationID(int keyID, int valueID);
    void RemoveAnimationID(int keyID);

    // ---- mounts. A mount is another actor on the same object, created on first use.

    int mountID = 0;                           // the mount requested last
    bool isCtrModelRootRotation = false;       // the rider also takes the rotation of the seat
    void Mount(int id, bool playMountAction);  // id 0 dismounts
    void UnMount();
    // Load the body and the parts of the mount, for owners that do this themselves.
    void MountActorLoadMainAsset(int id, bool unMountOldFirst);
    void MountActorLoadAttachment(eBodyParts part, int id);
    void PlayMountAnimation();
    // Applies the mount's pose to the rider, and plays the walk or the standing animation of both, depending on whether
    // the rider moves. The owner must call it in `mountCallBack`.
    void ApplyMountAnimation(Actor& mount);
    bool GetMountAttachmentPoint(const std::string& key, Transform*& node, bool logError) const;
    bool hasActiveMountActor() const { return m_ActiveMountActor != nullptr; }
    Actor* mountActor() const { return m_MountActor.get(); }

    // ---- lifecycle

    void OnRecycle();
    void OnRespawn();
    int executionOrder() const override { return UpdateEventExecutionOrder::actorModule; }
    void OnLateUpdate() override;
    void Awake() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(Actor, (ActorBase), (), (), ())

private:
    void OnBodyLoaded(AttachmentSlot& slot, bool changeSkeleton);
    void OnPartLoaded(AttachmentSlot& slot, bool changeSkeleton);
    void ApplyShadow();
    void ListenToBuilder();
    void ListenToMount();
    void RecycleSelf();

    // Calls the function for this actor and the mounts on which it currently sits.
    template <class Call>
    void ForEachRidden(Call call);
    // Calls the function for this actor and all its mounts, even if it doesn't sit on them.
    template <class Call>
    void ForEachMount(Call call);

    void StepModelSize();
    void StopFollowCamera();
    int Hang(EffectObject& effect, Transform& node);
    template <class Value>
    void SetParameterOfAll(int hashID, Value value);
    template <class Key>
    void SwitchController(const Key& key, std::optional<int> cullingMode);

    void MountActor(Actor& mount);
    void UnMount_Impl();
    void RecycleMountActor();
    void FollowSeat();

    std::shared_ptr<ActorModelBuilder> m_ModelBuilder;
    Ref<Transform> m_ModelRoot;
    Quat _modelRoot_rotation;
    Ref<ActorAnimControl> m_ActorAnim;
    int m_RendererLOD = -1;
    bool m_CastProjectShadow = false, m_HidesShadow = false, m_RecvProjectShadow = false;
    std::vector<int> m_AttachedEffectHandles;
    Ref<FollowCamera> m_FollowCamera;
    int m_CameraRefCount = 0;

    struct SizeChange {
        Vec3 target;
        float left, duration;
    };
    std::optional<SizeChange> m_ModelSizeChange;

    Ref<Actor> m_MountActor, m_ActiveMountActor;
    int m_LoadedMountID = 0, m_MountPosePriority = 0;
    bool m_ShowMountAction = false;
    Ref<Transform> m_MountHP;
    Vec3 m_BeforeMountLocalPostion;
    Quat m_BeforeMountLocalRotation;
};

}  // namespace client
