// One visible piece of an actor: its body (AttachmentMainSlot) or something that it wears or carries
// (AttachmentPartSlot). A table row tells what it consists of; only what differs from the shown row is loaded, and the
// old model stays until the new one stands.
//
//     slot.StartLoad(row);                       // in the background; the last row counts
//     if (slot.isRenderBodyReady()) for (const Ref<Renderer>& each : slot.mainRenderers()) ...
//     slot.MarkRemoved();                        // empty; everything goes back to its pool
#pragma once

#include "client/actor/slots/AttachmentBehavior.h"
#include "client/assets/bundles/AssetRef.h"
#include "client/tables/ModelTables.h"

namespace engine {
class RuntimeAnimatorController;
}

namespace client {

class ActorAnimControl;
class ActorModelBuilder;
class AttachmentSlotAssetLoader;
class AttachmentSlotAssetLoaderRecipe;
class IActorOwner;

enum class AttachmentState { eNone = 0, eLoading = 1, eActive = 2 };
BOOST_DESCRIBE_ENUM(AttachmentState, eNone, eLoading, eActive)

class AttachmentSlot : public IHardPointFinder, public std::enable_shared_from_this<AttachmentSlot> {
public:
    using OnAttachmentSlotLoad = std::function<void(AttachmentSlot& slot, bool skeletonHasChanged)>;

    // Without a builder it only gets things ready.
    AttachmentSlot(ActorModelBuilder* builder, eBodyParts partID, std::string name);
    virtual ~AttachmentSlot();

    const std::string bodyPartName;  // the key
    const eBodyParts bodyPartID;
    bool enableLoadingEffect = false;  // something stands there while its model is downloaded
    bool isHidden = false;             // kept while it is empty, too

    // ---- what it loads and shows

    // A row that it shows or loads already changes nothing.
    void StartLoad(const IAttachment& row);
    // Holds everything that the row needs until it is dropped, and shows nothing.
    static std::shared_ptr<void> PreLoad(const IAttachment& row);
    void MarkRemoved();
    // What it shows goes, what it loads comes all the same.
    void RemoveShown();
    void OnDestroy();

    AttachmentState state() const;
    bool isLoading() const { return state() == AttachmentState::eLoading; }
    bool isRenderBodyReady() const { return state() == AttachmentState::eActive; }
    bool isShown() const { return isRenderBodyReady() && gameObject() && gameObject()->activeSelf(); }
    bool HasError() const { return m_ShownRow && Lacks(m_ShownRow->GetABName()); }  // its model can't be loaded
    bool isSkeleteonReady() const { return bool(m_Model); }                         // its hang points can be asked for
    const IAttachment* currentAttachmentConfig() const { return m_Row; }
    int GetConfigID() const { return m_Row ? m_Row->GetID() : 0; }
    std::string GetHPName() const { return m_Row ? m_Row->GetHPName() : ""; }
    std::string GetShownHPName() const { return m_ShownRow ? m_ShownRow->GetHPName() : ""; }
    std::string assetbundleName() const { return m_Row ? m_Row->GetABName() : ""; }
    ActorModelBuilder* modelBuilder() const { return m_ModelBuilder; }
    IActorOwner& actorOwner() const;

    // Its model, or the skin when it has no model of its own.
    SceneObject* gameObject() const;
    Transform* transform() const { return gameObject() ? &gameObject()->transform() : nullptr; }
    AttachmentBehavior* attachmentBehavior() const { return m_Model.get(); }
    AttachmentSkinBehavior* skinAttachmentBehavior() const { return m_Skin.get(); }
    bool hasObjects() const { return m_Model || m_Skin; }
    bool isSkinOnly() const { return m_Skin && !m_Model; }

    // ---- places

    bool GetHardPoint(const std::string& name, Transform*& node) const;
    // Onto another node; everything that hangs on named nodes looks for them anew.
    void Reparent(Transform& parentNode);

    // ---- how it is shown

    void MarkHide();
    void MarkShow();
    void SetAttahmentBehaviourActive(bool flag);
    void SetFaceModelVisible(bool flag);
    // Of model, skin and face; none while it loads.
    const RendererList& mainRenderers() const;
    eRenderBody IsRenderBody() const;
    void SetRendererLayer(int layer);
    void EnableRuntimeShadow(bool cast);
    void GetRendererProxy(const std::function<void(RendererProxy&)>& callback);
    void RefreshProperty();  // the row's place and look

    // Effects that somebody plays on it. When there are too many the oldest fades out; all end with the model.
    void AddRuntimeEffectHandle(int handle);
    void DestroyEffectsFromRuntime();
    // Those that play below a model which is about to go.
    static void EndEffectsBelow(const Transform& node);

    // ---- animation: of the model and of its skin, as far as they move by themselves

    bool hasActorAnimControl() const { return bool(m_ActorAnimControl); }
    ActorAnimControl* actorAnimControl() const { return m_ActorAnimControl.get(); }
    template <class Call>
    void ForEachAnimControl(Call call) const {
        if (ActorAnimControl* model = m_ActorAnimControl.get()) call(*model);
        if (ActorAnimControl* skin = m_SkinActorAnimControl.get(); skin && m_ActorAnimControl) call(*skin);
    }
    bool SetupActorAnimEventHandler(int entityType) const;

    // ---- for what it loads

    std::string faceBundle;  // of the face that it shows
    // What of the shown row couldn't be had. The row begins anew once it can.
    std::vector<std::unique_ptr<AttachmentSlotAssetLoader>> missing;
    bool Lacks(const std::string& bundle) const;
    void OnModelLoadFinish(SceneObject& loadedModel);
    void OnMeshLoadFinish(SceneObject& loadedMesh);
    void OnLoadBodyMaterials(const Materials& materials, AssetRefPtr bundle);
    void OnAnimatorLoadFinish(RuntimeAnimatorController& controller, AssetRefPtr bundle);
    void OnFaceLoaded(SceneObject& loadedFace);
    void LoadEffect(std::span<const strIntData> effects);
    void OnShowDownloadEffect(bool flag);
    static void GiveBack(SceneObject& object);
    void UnloadModel();
    void UnloadSkin();
    void UnloadFace();
    void RestoreMaterials();
    void RestoreAnimator();
    void DestroyEffectsFromConfig();
    void RemoveCommonAttachments(const SharedList<int>& components);

protected:
    virtual void OnNewModel() {}
    virtual void OnLoaded() {}

    ActorModelBuilder* const m_ModelBuilder;

private:
    struct EffectLoading {
        strIntData data;
        int effectHandle = 0;
    };
    struct Place {
        Vec3 position, scale;
        Quat rotation;
    };
    void Begin(const IAttachment& row);
    static Sequence Load(std::weak_ptr<AttachmentSlot> slot);
    static Sequence FetchMissing(std::weak_ptr<AttachmentSlot> slot);
    void CancelLoadings();
    void Finish();
    void Settle();
    void DespawnObjects();
    void DespawnOldAttachments();
    void HangUp(AttachmentBehavior& target);
    void BindSkin();
    void PushAnimatorPose();
    void PopAnimatorPose();
    void ApplyShader();
    void ApplyTranformInfo();
    void FindRenderables();
    static Sequence PlayConfigEffects(std::weak_ptr<AttachmentSlot> slot);

    const IAttachment *m_Row = nullptr, *m_ShownRow = nullptr;
    std::shared_ptr<AttachmentSlotAssetLoaderRecipe> m_Recipe;  // while it loads
    SequenceHandle m_LoadCoroutine;

    Ref<AttachmentBehavior> m_Model, m_Face;
    Ref<AttachmentSkinBehavior> m_Skin;
    Place m_OriginalPlace;                                              // before the row said otherwise
    std::vector<Ref<AttachmentBehavior>> m_DelayDespawnOldAttachments;  // shown until the new one stands
    Ref<ActorAnimControl> m_ActorAnimControl, m_SkinActorAnimControl;
    AssetRefHolder m_MaterialBundle, m_AnimatorBundle;

    std::vector<Ref<AttachmentBehavior>> m_RenderableAttachmentBehaviors;
    bool m_IsRenderableAttachmentBehaviorsActive = true;
    RendererList m_RuntimeMainRendererList;

    std::vector<EffectLoading> m_AttachedEffects;
    SequenceHandle m_DelayLoadEffectCoroutine;
    std::vector<int> m_EffectFromRuntime;
    int m_LoadingEffectHandle = 0;
};

}  // namespace client
