// One visible piece of an actor: its body (AttachmentMainSlot) or an attached part (AttachmentPartSlot). A table row
// lists the assets. Only assets that differ from the current row are loaded, and the old model stays visible until the
// new one is complete.
//
//     slot.StartLoad(row);                       // loads in the background; the latest call wins
//     if (slot.isRenderBodyReady()) for (const Ref<Renderer>& each : slot.mainRenderers()) ...
//     slot.MarkRemoved();                        // empties the slot and returns all objects to their pools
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

    // `builder` is null for slots that only preload assets.
    AttachmentSlot(ActorModelBuilder* builder, eBodyParts partID, std::string name);
    virtual ~AttachmentSlot();

    const std::string bodyPartName;  // the slot's key, such as "HP_WING" or "COMMON_2"
    const eBodyParts bodyPartID;
    bool enableLoadingEffect = false;  // shows a placeholder effect while the model is downloaded
    bool isHidden = false;             // the slot's models are hidden, including those that are loaded later

    // ---- loading

    // Loads and shows the model of a row. Does nothing if the row is already shown or loading.
    void StartLoad(const IAttachment& row);
    // Loads everything that the row needs, without showing it, and keeps it loaded until the returned object is
    // destroyed.
    static std::shared_ptr<void> PreLoad(const IAttachment& row);
    void MarkRemoved();
    // Removes only what is shown. Anything that is loading will still appear.
    void RemoveShown();
    void OnDestroy();

    AttachmentState state() const;
    bool isLoading() const { return state() == AttachmentState::eLoading; }
    bool isRenderBodyReady() const { return state() == AttachmentState::eActive; }
    bool isShown() const { return isRenderBodyReady() && gameObject() && gameObject()->activeSelf(); }
    bool HasError() const { return m_ShownRow && Lacks(m_ShownRow->GetABName()); }  // the model can't be loaded
    bool isSkeleteonReady() const { return bool(m_Model); }                         // hard points are available
    const IAttachment* currentAttachmentConfig() const { return m_Row; }
    int GetConfigID() const { return m_Row ? m_Row->GetID() : 0; }
    std::string GetHPName() const { return m_Row ? m_Row->GetHPName() : ""; }
    std::string GetShownHPName() const { return m_ShownRow ? m_ShownRow->GetHPName() : ""; }
    std::string assetbundleName() const { return m_Row ? m_Row->GetABName() : ""; }
    ActorModelBuilder* modelBuilder() const { return m_ModelBuilder; }
    IActorOwner& actorOwner() const;

    // Returns the model, or the skin if there is no model.
    SceneObject* gameObject() const;
    Transform* transform() const { return gameObject() ? &gameObject()->transform() : nullptr; }
    AttachmentBehavior* attachmentBehavior() const { return m_Model.get(); }
    AttachmentSkinBehavior* skinAttachmentBehavior() const { return m_Skin.get(); }
    bool hasObjects() const { return m_Model || m_Skin; }
    bool isSkinOnly() const { return m_Skin && !m_Model; }

    // ---- hard points

    bool GetHardPoint(const std::string& name, Transform*& node) const;
    // Moves the model to another node and binds its skin and hang nodes again.
    void Reparent(Transform& parentNode);

    // ---- visibility and renderers

    void MarkHide();
    void MarkShow();
    void SetAttahmentBehaviourActive(bool flag);
    void SetFaceModelVisible(bool flag);
    // Renderers of model, skin and face; empty while loading.
    const RendererList& mainRenderers() const;
    eRenderBody IsRenderBody() const;
    void SetRendererLayer(int layer);
    void EnableRuntimeShadow(bool cast);
    void GetRendererProxy(const std::function<void(RendererProxy&)>& callback);
    void RefreshProperty();  // applies the shader and the position that the table row specifies

    // Registers an effect that is attached to this model. If there are too many, the oldest one fades out. All end when
    // the model is removed.
    void AddRuntimeEffectHandle(int handle);
    void DestroyEffectsFromRuntime();
    // Ends all effects below the node, because its model is about to be removed.
    static void EndEffectsBelow(const Transform& node);

    // ---- animation, for the model and its skin if they have animators

    bool hasActorAnimControl() const { return bool(m_ActorAnimControl); }
    ActorAnimControl* actorAnimControl() const { return m_ActorAnimControl.get(); }
    template <class Call>
    void ForEachAnimControl(Call call) const {
        if (ActorAnimControl* model = m_ActorAnimControl.get()) call(*model);
        if (ActorAnimControl* skin = m_SkinActorAnimControl.get(); skin && m_ActorAnimControl) call(*skin);
    }
    bool SetupActorAnimEventHandler(int entityType) const;

    // ---- called by the asset loaders

    std::string faceBundle;  // bundle of the current face
    // Assets of the current row that couldn't be loaded. As soon as one is available, the row is loaded again.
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
    std::shared_ptr<AttachmentSlotAssetLoaderRecipe> m_Recipe;  // the assets that are being loaded; null unless loading
    SequenceHandle m_LoadCoroutine;

    Ref<AttachmentBehavior> m_Model, m_Face;
    Ref<AttachmentSkinBehavior> m_Skin;
    // the model's local position, rotation and scale before those of the table row were applied
    Place m_OriginalPlace;
    // old models, which stay visible until the new one is complete
    std::vector<Ref<AttachmentBehavior>> m_DelayDespawnOldAttachments;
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
