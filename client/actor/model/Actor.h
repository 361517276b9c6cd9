// The visible model of a creature: a body with its parts, animated, perhaps on a mount.
//
//     Actor& actor = object.AddComponent<Actor>();
//     actor.SetOwner(creature);
//     actor.SetBodyLoadCallback(onBody, onPart);
//     actor.LoadMainAsset(1001);                        // in the background; the last wish counts
//     actor.LoadAttachment(eBodyParts::HP_WING, 3);     // waits for the body
//     actor.RunAnimator(ActorAnimationID::walk, false, 1);
//     actor.Mount(2001, true);
//
// Everything hangs below its child "modelRoot". The owner calls OnLateUpdate each frame after all animation, OnRecycle
// when it goes back to its pool, and OnRespawn when it comes out again.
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

    // An unknown id gives body 1.
    void LoadMainAsset(int id);
    void LoadMainAsset(const IAttachment& config);
    // The body with these skins as one.
    void LoadMainAssetWithCombinedSkinMesh(int bodyID, const std::vector<int>& parts);
    // An id below 1 removes. Waits while a body is on its way.
    void LoadAttachment(eBodyParts part, int id);
    void RemoveAttachment(eBodyParts part);
    void RemoveAttachment(const std::string& key);
    // A new body is decided on: from now until it has come the actor isn't ready.
    void SetToLoadBodyID(int id);
    // Takes a body that was made elsewhere.
    void SetMainAsset(SceneObject& asset);

    bool IsBodyReady() const;
    bool IsSkeleteonReady() const;
    bool CheckAllAttachmentsIsLoadFinish() const;
    int GetAttachmentID(const std::string& key) const;
    AttachmentSlot* GetAttachmentSlot(eBodyParts part) const;
    Renderer* GetAttachmentRenderer(eBodyParts part) const;
    Transform* GetAttachmentPoint(const std::string& key, bool logError) const;
    bool GetAttachmentPoint(const std::string& key, Transform*& node, bool logError) const;
    Transform* FindNode(const std::string& name) const;  // by name or path below the body
    void ForeachAttachment(const std::function<void(AttachmentSlot&)>& call);
    void FilterAttachment(int group, const std::function<void(AttachmentSlot&)>& call);  // by bits of eRenderBody
    void FilterRenderer(const std::function<void(const std::vector<Ref<Renderer>>&)>& call);
    void HideAttchmentPoint(bool hide, const std::string& key);
    void HideAttchmentPoint(bool hide, eBodyParts part, const std::string& key);
    void HideAllAttachment(bool hide);
    void SetClockID(const std::string& clockID);
    void SetPreloadExtendAnimations(bool flag);

    Transform& modelRoot() const { return *m_ModelRoot; }
    void ResetModelRootRotation() { modelRoot().SetLocalRotation(_modelRoot_rotation); }
    SceneObject* mainAsset() const;
    // Lives as long as the actor or whoever holds it.
    const std::shared_ptr<ActorModelBuilder>& actorModelBuilder() const { return m_ModelBuilder; }
    int rendererLOD() const { return m_RendererLOD; }
    void SetRendererLOD(int level);
    // A component on the body, added for this life of its pooled object when it isn't there; none without a body.
    template <class T>
    T* GetAppearComponent() const {
        SceneObject* body = mainAsset();
        T* present = body ? body->GetComponent<T>() : nullptr;
        if (present || !body) return present;
        auto* owner = body->GetComponent<IPooledAssetOwner>();
        return owner && owner->pooledAsset ? &owner->pooledAsset->template GetOrAddRuntimeComponent<T>() : nullptr;
    }

    // ---- how it is shown

    void SetVisible(bool visible);  // with its pose and walk when it comes back
    void SetSelfVisible(bool visible);
    void InitializeRendererLayer(int layer) override;
    void SetRendererLayer(int layer);  // of all renderers, its mounts' too
    void SetModelRootUnVisible();      // loaded and active, but drawn by no camera
    void EnableShadow(bool cast, bool recv);
    void DisableShadow();
    void ResumeShadow();
    void SetModelSize_Lerp(const Vec3& tagerScale, float duration);

    // Draws it into a texture, on a layer of its own. Each user gives the camera back.
    FollowCamera& SetFollowCameraRenderTexture(RenderTexture* render, int layer);
    void DisableFollowCamera(int targetLayer);

    // -1 when it can't be played. They end with this life of the actor.
    int PlayEffect(const std::string& hangPoint, int effectID, bool attach);
    int PlayEffect(const std::string& hangPoint, int effectID, const Vec3& offset,
                   std::function<void(SceneObject&)> loadCallback, int layer);

    // ---- animation; what isn't said otherwise reaches the mounts that it sits on, too

    ActorAnimControl* actorAnim() const { return m_ActorAnim.get(); }
    Animator* actorAnimator() const;
    int CurrentAnimationID() const;
    int ModelAniamtionID() const;
    bool IsAnimationIdle() const;
    int CurrentAnimationPose() const;
    const PoseConfig& standPoseConfig() const;
    const PoseConfig& currentPoseConfig() const;

    void SetAnimator(int animationID, bool leaving);
    void SetAnimator(int animationID, float speed, bool leave, bool forceChange);
    void RunAnimator(int animationID, bool leaveState, float speed);
    // Only while a story plays, which the stories tell.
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

    // Its own alone.
    void SetAnimatorPose(int iPose, bool trigger);
    void PushAnimatorPose(int iPose, int priority, const PoseHeightOffset& heightOffset, bool trigger);
    void PopAnimatorPose(int priority);
    void SetAnimatorHighestPriorityPose(bool trigger);
    void SetAnimatorFlag(int flag);
    void SetAnimatorIdleID(float value);
    void StopAnimator();
    void ResetAnimator();              // to walking or standing
    void RefreshAnimatorParameters();  // the same, whatever it did before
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

    // ---- mounts: another actor on the same object, made at the first mounting

    int mountID = 0;                           // the last one asked for
    bool isCtrModelRootRotation = false;       // the seat turns the rider, too
    void Mount(int id, bool playMountAction);  // 0 gets off
    void UnMount();
    // For owners that load their mount themselves.
    void MountActorLoadMainAsset(int id, bool unMountOldFirst);
    void MountActorLoadAttachment(eBodyParts part, int id);
    void PlayMountAnimation();
    // Hands pose and movement over, when the owner has done its part of the mounting.
    void ApplyMountAnimation(Actor& mount);
    bool GetMountAttachmentPoint(const std::string& key, Transform*& node, bool logError) const;
    bool hasActiveMountActor() const { return m_ActiveMountActor != nullptr; }
    Actor* mountActor() const { return m_MountActor.get(); }

    // ---- its lives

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
    void ListenToBuilder();
    void ListenToMount();
    void RecycleSelf();

    // Itself, then the mounts that it sits on.
    template <class Call>
    void ForEachRidden(Call call);
    // Itself, then its mounts, sat on or not.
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
    bool m_CastProjectShadow = false, m_RecvProjectShadow = false;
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
