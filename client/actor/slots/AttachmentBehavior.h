// The component at the root of every model that is part of an actor. It knows the model's hard points (named nodes),
// its renderers and materials, the pose that it requires, and its optional components, such as swinging bones.
//
//     Transform* hand;
//     if (body.GetHardPoint("HP_RH", hand)) sword.SetParent(hand, Placement::Local);
//     body.Despawn();                              // returns it to its pool and resets it for the next use
#pragma once

#include "client/actor/model/PoseHeightOffset.h"
#include "client/actor/model/eBodyParts.h"
#include "client/actor/slots/RuntimeComponents.h"
#include "client/assets/pools/RendererGroup.h"
#include "client/common/IHardPointFinder.h"
#include "client/effects/material/MaterialInstanceControl.h"

namespace engine {
class LookAnimator;
class SkinnedMeshRenderer;
}  // namespace engine

namespace client {

class AttachmentBehavior;
class DynamicBoneInclusion;
class EntityLODSettingData;
class StateMachineBehaviourEventReceiver;

// What a model is used for, as bit flags for Actor::FilterAttachment.
enum class eRenderBody { eNone = 0, eBody = 1, eAttachment = 2, eWeapon = 4, eWing = 8, eMount = 16 };
BOOST_DESCRIBE_ENUM(eRenderBody, eNone, eBody, eAttachment, eWeapon, eWing, eMount)
enum class MotionFlag { NoneMotion = 0, GhostMotion = 1 };
BOOST_DESCRIBE_ENUM(MotionFlag, NoneMotion, GhostMotion)

// A piece of the model that is attached to a node of the actor's body.
struct HangNode {
    std::string _hangName;
    Ref<AttachmentBehavior> _attachment;
};
BOOST_DESCRIBE_STRUCT(HangNode, (), (_hangName, _attachment))

class AttachmentBehavior : public RendererGroupBehaviour {
public:
    RendererList RendererArray;  // the model's renderers, as listed in its template
    bool m_CastShadow = true;
    eRenderBody IsRenderBody = eRenderBody::eNone;
    std::vector<HangNode> _hangNodes;
    eBodyParts BodyPartID = eBodyParts::UNKNOWN;
    MotionFlag supportMotionFlag = MotionFlag::NoneMotion;
    Ref<DynamicBoneInclusion> m_DynamicBoneInclusion;
    Ref<LookAnimator> m_FLookAnimator;
    bool hasActorAnimControl = false;
    // The pose that the actor takes while this model is shown. A priority below 0: no pose.
    int m_Priority = -1, m_PoseID = 0;
    PoseHeightOffset m_PoseHeightOffset;
    // true: all children are hard points; false: only those in m_CacheChildTransformArray
    bool cacheChildTransform = true;
    std::vector<Ref<Transform>> m_CacheChildTransformArray;
    bool cacheRendererInRuntime = false;  // true: searches the renderers instead of using RendererArray
    std::vector<Ref<StateMachineBehaviourEventReceiver>> m_StateMachineBehaviourEventReceiver;

    eBodyParts runtimeBodyPartID = eBodyParts::UNKNOWN;  // the body part as which the model is shown at the moment
    // this model replaces one that can't be loaded; its root serves as every hard point
    bool isStandIn = false;

    // Finds a hard point by name; "HP_MODEL_ROOT" is the root of the model. Returns false and null if there is none.
    bool GetHardPoint(const std::string& key, Transform*& node) const;
    // Attaches the model's hang nodes to the nodes that `finder` returns.
    virtual void BindHangNodes(IHardPointFinder& finder);
    virtual void OnBindHangNodeFinish(IHardPointFinder& finder) {}

    const RendererList& mainRenderers() const;
    void GetRenderers(RendererList& renderers) const override;
    void SetRendererLayer(int layer) override;
    void SetRendererActive(bool isActive);
    MaterialInstanceControl& materials();
    bool supportGhostMotion() const { return int(supportMotionFlag) & 1; }

    // Returns the fader of this type, or null. A wing fader is created if there is none.
    IAttachmentBehaviorRuntimeComponent* GetAttachmentBehaviorModifier(AttachmentBehaviorRuntimeComponentType type);
    void AddAttachmentBehaviorModifier(IAttachmentBehaviorRuntimeComponent& component);
    void SetAttachmentBehaviorModifierEnable(bool value);
    void OnTransformHierarchyChange(Transform& changed);  // called when an object was added below the model
    void AddStateMachineBehaviourEventDispatcher(IStateMachineBehaviourEventDispatcher& dispatcher);

    void ApplyLODSettings(const EntityLODSettingData* setting);
    void Despawn();

    // Finds nodes and renderers. Called once; pools do this for the copies they create.
    void Prepare();
    void OnCreateFromSpawnPool(PooledAsset& pa) override;
    void OnDespawnToSpawnPool() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(AttachmentBehavior, (RendererGroupBehaviour),
                         (RendererArray, m_CastShadow, IsRenderBody, _hangNodes, BodyPartID, supportMotionFlag,
                          m_DynamicBoneInclusion, m_FLookAnimator, hasActorAnimControl, m_Priority, m_PoseID,
                          m_PoseHeightOffset, cacheChildTransform, m_CacheChildTransformArray, cacheRendererInRuntime,
                          m_StateMachineBehaviourEventReceiver),
                         (), ())

protected:
    void CacheChildTransform();
    void ResetRelationNode();

private:
    template <class Contract, class... A>
    static void TellAll(std::vector<Ref<Contract>>& list, void (Contract::*notice)(A...),
                        std::type_identity_t<A>... args) {
        for (size_t i = 0; i < list.size(); ++i)
            if (Contract* each = list[i].get()) (each->*notice)(args...);
    }

    std::unordered_map<std::string, Ref<Transform>> m_HardPoints;
    std::unique_ptr<MaterialInstanceControl> m_MaterialInstanceControl;
    std::vector<Ref<SceneObject>> hidden_;  // objects of renderers that SetRendererActive has deactivated
    std::vector<Ref<IAttachmentBehaviorRuntimeComponent>> m_AttachmentBehaviorRuntimeComponents;
    std::vector<Ref<IStateMachineBehaviourEventDispatcher>> m_StateMachineBehaviourEventDispatcher;
};

// A skin that is bound to the bones of a skeleton by their names.
class AttachmentSkinBehavior : public AttachmentBehavior {
public:
    struct BoneInfo {
        std::string renderName, rootBone;
        std::vector<std::string> bones;
        BOOST_DESCRIBE_CLASS(BoneInfo, (), (renderName, rootBone, bones), (), ())
    };

    Ref<SkinnedMeshRenderer> _skinedMeshRender;
    BoneInfo m_BoneInfo;
    bool m_SkinHasAnimatorController = false;  // true: some bones belong to the skin itself

    // Binds the skin again. If the root bone is missing, it stays unbound and invisible.
    void BindSkinnedMeshToBone_SkinOnly(IHardPointFinder& finder);
    void OnBindHangNodeFinish(IHardPointFinder& finder) override { BindSkinnedMeshToBone_SkinOnly(finder); }

    BOOST_DESCRIBE_CLASS(AttachmentSkinBehavior, (AttachmentBehavior),
                         (_skinedMeshRender, m_BoneInfo, m_SkinHasAnimatorController), (), ())

private:
    void Unbind();
};

}  // namespace client
