// The component at the root of every model that is worn, carried or ridden. It knows the model's named places (hard
// points), its renderers and their materials, the pose that it asks of its wearer, and what swings and looks on it.
//
//     Transform* hand;
//     if (body.GetHardPoint("HP_RH", hand, false)) sword.SetParent(hand, Placement::Local);
//     body.Despawn();                              // back into its pool, as the next user wants it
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

// What a model is; several at once.
enum class eRenderBody { eNone = 0, eBody = 1, eAttachment = 2, eWeapon = 4, eWing = 8, eMount = 16 };
BOOST_DESCRIBE_ENUM(eRenderBody, eNone, eBody, eAttachment, eWeapon, eWing, eMount)
enum class MotionFlag { NoneMotion = 0, GhostMotion = 1 };
BOOST_DESCRIBE_ENUM(MotionFlag, NoneMotion, GhostMotion)

// A piece of the model that hangs on a node of whoever wears it.
struct HangNode {
    std::string _hangName;
    Ref<AttachmentBehavior> _attachment;
};
BOOST_DESCRIBE_STRUCT(HangNode, (), (_hangName, _attachment))

class AttachmentBehavior : public RendererGroupBehaviour {
public:
    RendererList RendererArray;  // the main ones
    bool m_CastShadow = true;
    eRenderBody IsRenderBody = eRenderBody::eNone;
    std::vector<HangNode> _hangNodes;
    eBodyParts BodyPartID = eBodyParts::UNKNOWN;
    MotionFlag supportMotionFlag = MotionFlag::NoneMotion;
    Ref<DynamicBoneInclusion> m_DynamicBoneInclusion;
    Ref<LookAnimator> m_FLookAnimator;
    bool hasActorAnimControl = false;
    // The pose that it asks for while it is shown; none below 0.
    int m_Priority = -1, m_PoseID = 0;
    PoseHeightOffset m_PoseHeightOffset;
    bool cacheChildTransform = true;  // everything below is a hard point; else only these:
    std::vector<Ref<Transform>> m_CacheChildTransformArray;
    bool cacheRendererInRuntime = false;  // in place of RendererArray
    std::vector<Ref<StateMachineBehaviourEventReceiver>> m_StateMachineBehaviourEventReceiver;

    eBodyParts runtimeBodyPartID = eBodyParts::UNKNOWN;  // where it is worn now
    bool isStandIn = false;                              // for a model that can't be loaded; everything hangs on it

    // "HP_MODEL_ROOT" is the model itself. False and none when there is no such place.
    bool GetHardPoint(const std::string& key, Transform*& node) const;
    // Hangs its pieces on nodes that the finder knows.
    virtual void BindHangNodes(IHardPointFinder& finder);
    virtual void OnBindHangNodeFinish(IHardPointFinder& finder) {}

    const RendererList& mainRenderers() const;
    void GetRenderers(RendererList& renderers) const override;
    void SetRendererLayer(int layer) override;
    void SetRendererActive(bool isActive);
    MaterialInstanceControl& materials();
    bool supportGhostMotion() const { return int(supportMotionFlag) & 1; }

    // Faders. A wing fader is made when there is none.
    IAttachmentBehaviorRuntimeComponent* GetAttachmentBehaviorModifier(AttachmentBehaviorRuntimeComponentType type);
    void AddAttachmentBehaviorModifier(IAttachmentBehaviorRuntimeComponent& component);
    void SetAttachmentBehaviorModifierEnable(bool value);
    void OnTransformHierarchyChange(Transform& changed);  // something came below it
    void AddStateMachineBehaviourEventDispatcher(IStateMachineBehaviourEventDispatcher& dispatcher);

    void ApplyLODSettings(const EntityLODSettingData* setting);
    void Despawn();

    // Once; pools do it for their copies.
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
    std::vector<Ref<SceneObject>> hidden_;  // renderers' objects, to be switched on again
    std::vector<Ref<IAttachmentBehaviorRuntimeComponent>> m_AttachmentBehaviorRuntimeComponents;
    std::vector<Ref<IStateMachineBehaviourEventDispatcher>> m_StateMachineBehaviourEventDispatcher;
};

// A skin that is bound to a skeleton by the names of its bones.
class AttachmentSkinBehavior : public AttachmentBehavior {
public:
    struct BoneInfo {
        std::string renderName, rootBone;
        std::vector<std::string> bones;
        BOOST_DESCRIBE_CLASS(BoneInfo, (), (renderName, rootBone, bones), (), ())
    };

    Ref<SkinnedMeshRenderer> _skinedMeshRender;
    BoneInfo m_BoneInfo;
    bool m_SkinHasAnimatorController = false;  // some of the bones are its own

    // Anew; without its root bone it stays unbound and invisible.
    void BindSkinnedMeshToBone_SkinOnly(IHardPointFinder& finder);
    void OnBindHangNodeFinish(IHardPointFinder& finder) override { BindSkinnedMeshToBone_SkinOnly(finder); }

    BOOST_DESCRIBE_CLASS(AttachmentSkinBehavior, (AttachmentBehavior),
                         (_skinedMeshRender, m_BoneInfo, m_SkinHasAnimatorController), (), ())

private:
    void Unbind();
};

}  // namespace client
