#include "client/actor/slots/AttachmentSlot.h"

#include "client/actor/animation/ActorAnimControl.h"
#include "client/actor/animation/TimeController.h"
#include "client/actor/model/ActorModelBuilder.h"
#include "client/actor/slots/AttachmentMainSlot.h"
#include "client/actor/slots/AttachmentSlotAssetLoaderRecipe.h"
#include "client/assets/pools/RendererUtils.h"
#include "client/frame/config/CSTRING.h"
#include "engine/core/Log.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/text/Text.h"

namespace client {

AttachmentSlot::AttachmentSlot(ActorModelBuilder* builder, eBodyParts partID, std::string name)
    : bodyPartName(std::move(name)), bodyPartID(partID), m_ModelBuilder(builder) {}
AttachmentSlot::~AttachmentSlot() {
    CancelLoadings();
}

IActorOwner& AttachmentSlot::actorOwner() const {
    return m_ModelBuilder ? m_ModelBuilder->owner() : IActorOwner::Nobody();
}

AttachmentState AttachmentSlot::state() const {
    return m_Recipe ? AttachmentState::eLoading : m_ShownRow ? AttachmentState::eActive : AttachmentState::eNone;
}

// ---- loading

void AttachmentSlot::StartLoad(const IAttachment& row) {
    if (m_Row && m_Row->GetID() == row.GetID()) return;
    CancelLoadings();
    Begin(row);
}

void AttachmentSlot::Begin(const IAttachment& row) {
    m_Row = &row;
    m_Recipe = std::make_shared<AttachmentSlotAssetLoaderRecipe>(m_ShownRow, row, *this);
    if (m_Recipe->isEmpty())
        Finish();
    else
        m_LoadCoroutine = RunSequence(Load(weak_from_this()));
}

// Waits until the assets of the requested row are loaded, and then shows them. This takes at least until the next
// frame, so nothing is shown during the call of StartLoad.
Sequence AttachmentSlot::Load(std::weak_ptr<AttachmentSlot> slot) {
    co_await NextFrame();
    co_await Until([&slot] {
        const auto self = slot.lock();
        return !self || self->m_Recipe->isDone();
    });
    if (const auto self = slot.lock()) self->Finish();
}

void AttachmentSlot::CancelLoadings() {
    m_LoadCoroutine.Stop();
    m_Recipe = nullptr;
    OnShowDownloadEffect(false);
}

std::shared_ptr<void> AttachmentSlot::PreLoad(const IAttachment& row) {
    auto slot = std::make_shared<AttachmentMainSlot>();
    slot->m_Recipe = std::make_shared<AttachmentSlotAssetLoaderRecipe>(nullptr, row, *slot);
    return slot;
}

void AttachmentSlot::Finish() {
    const auto self = shared_from_this();  // keeps the slot alive: a callback may remove it
    const auto recipe = m_Recipe;
    const bool skeletonHasChanged = recipe->Finish(*this);
    if (m_Recipe != recipe) return RemoveShown();  // another row was requested in the meantime
    m_Recipe = nullptr;
    m_ShownRow = m_Row;
    FindRenderables();
    OnLoaded();
    DespawnOldAttachments();
    Settle();
    if (!missing.empty()) m_LoadCoroutine = RunSequence(FetchMissing(weak_from_this()));
    if (m_ModelBuilder) m_ModelBuilder->OnSlotLoaded(*this, skeletonHasChanged);
}

bool AttachmentSlot::Lacks(const std::string& bundle) const {
    return std::any_of(missing.begin(), missing.end(), [&](const auto& each) { return each->bundle == bundle; });
}
Sequence AttachmentSlot::FetchMissing(std::weak_ptr<AttachmentSlot> slot) {
    std::vector<AssetQuestion> pieces;
    if (const auto self = slot.lock())
        for (const auto& each : self->missing) pieces.push_back(each->Question());
    co_await UntilThere(std::move(pieces));
    if (const auto self = slot.lock()) self->Begin(*self->m_Row);
}

// Applies clock, layer, level of detail, materials and pose, after everything has loaded.
void AttachmentSlot::Settle() {
    if (m_Model && m_ModelBuilder) {
        if (const std::string& clock = m_ModelBuilder->clockID; !clock.empty())
            // If the actor has no clock, the model keeps the clock of its template.
            TimeControllerUtils::SetTimeController(m_Model->sceneObject(), clock);
        if (TimeController* clock = TimeControllerUtils::ControllerOf(*m_Model)) clock->Include(m_Model->sceneObject());
        RendererUtils::SetRendererGroupLayer(m_Model->sceneObject(), m_ModelBuilder->rendererLayer);
        m_Model->runtimeBodyPartID = bodyPartID;
    }
    for (AttachmentBehavior* each : {m_Model.get(), static_cast<AttachmentBehavior*>(m_Skin.get())})
        if (each) each->ApplyLODSettings(actorOwner().lodSetting());
    RefreshProperty();
    if (const int keyword = actorOwner().materialKeywordHash())
        for (const auto& each : m_RenderableAttachmentBehaviors)
            each->materials().EnableOriginalMaterialKeyword(keyword);
    PushAnimatorPose();
    if (isHidden) MarkHide();
}

// ---- attaching loaded objects

void AttachmentSlot::OnModelLoadFinish(SceneObject& loadedModel) {
    UnloadModel();
    auto* model = loadedModel.GetComponent<AttachmentBehavior>();
    if (!model) {
        LogError("{} has no AttachmentBehavior", loadedModel.name());
        auto* owner = loadedModel.GetComponent<IPooledAssetOwner>();
        if (!owner || !owner->pooledAsset) return;
        model = &owner->pooledAsset->GetOrAddRuntimeComponent<AttachmentBehavior>();
    }
    m_Model = model;
    HangUp(*model);
    if (!model->hasActorAnimControl) return;
    m_ActorAnimControl = loadedModel.GetComponent<ActorAnimControl>();
    if (!m_ActorAnimControl || !m_ModelBuilder) return;
    if (m_ModelBuilder->preloadExtendAnimations) m_ActorAnimControl->PreloadExtendAnimations();
    loadedModel.SetTag(m_ModelBuilder->tag());
}

void AttachmentSlot::HangUp(AttachmentBehavior& target) {
    Transform* parent = nullptr;
    if (const std::string place = GetHPName(); !place.empty()) FindNode(place, parent, false, true);
    target.transform().SetParent(parent ? parent : m_ModelBuilder->transform.get(), Placement::Local);
    const Transform& node = target.transform();
    m_OriginalPlace = {node.localPosition(), node.localScale(), node.localRotation()};
    target.BindHangNodes(*this);
}

void AttachmentSlot::OnMeshLoadFinish(SceneObject& loadedMesh) {
    UnloadSkin();
    m_Skin = loadedMesh.GetComponent<AttachmentSkinBehavior>();
    if (!m_Skin) {
        LogError("{}", ReplaceAll(CSTRING::GET_CN(BuiltInText::SlotWithoutMesh), "{0}", loadedMesh.name()));
        return GiveBack(loadedMesh);
    }
    if (m_Model)
        m_Skin->transform().SetParent(&m_Model->transform(), Placement::Local);
    else
        HangUp(*m_Skin);
    BindSkin();
    if (m_Skin->hasActorAnimControl) m_SkinActorAnimControl = loadedMesh.GetComponent<ActorAnimControl>();
}

void AttachmentSlot::BindSkin() {
    if (!m_Skin) return;
    m_Skin->BindSkinnedMeshToBone_SkinOnly(*this);
    m_Skin->BindHangNodes(*this);
    if (m_Skin->_skinedMeshRender) m_Skin->_skinedMeshRender->quality = SkinQuality(actorOwner().skinQuality());
}

void AttachmentSlot::OnLoadBodyMaterials(const Materials& materials, AssetRefPtr bundle) {
    if (m_Model && !m_Model->mainRenderers().empty()) m_Model->materials().SetDefaultMaterials(materials);
    if (m_Skin) m_Skin->materials().SetDefaultMaterials(materials);
    m_MaterialBundle.SetAssetRef(std::move(bundle));
}

void AttachmentSlot::OnAnimatorLoadFinish(RuntimeAnimatorController& controller, AssetRefPtr bundle) {
    if (m_ActorAnimControl) m_ActorAnimControl->SetRuntimeAnimatorController(controller);
    m_AnimatorBundle.SetAssetRef(std::move(bundle));
}

void AttachmentSlot::OnFaceLoaded(SceneObject& loadedFace) {
    UnloadFace();
    Transform* place;
    m_Face = loadedFace.GetComponent<AttachmentBehavior>();
    if (!m_Face || !FindNode(ActorModelConfig::GetPartName(eBodyParts::HP_FACE), place, false, true)) {
        m_Face = nullptr;
        return GiveBack(loadedFace);
    }
    m_Face->transform().SetParent(place, Placement::Local);
}

// ---- removing objects

void AttachmentSlot::GiveBack(SceneObject& object) {
    auto* owner = object.GetComponent<IPooledAssetOwner>();
    if (owner && owner->pooledAsset)
        owner->pooledAsset->Despawn();
    else
        Destroy(object);
}

void AttachmentSlot::UnloadSkin() {
    m_SkinActorAnimControl = nullptr;
    if (const auto skin = std::exchange(m_Skin, nullptr)) skin->Despawn();
}
void AttachmentSlot::UnloadFace() {
    if (const auto face = std::exchange(m_Face, nullptr)) face->Despawn();
}
void AttachmentSlot::RestoreMaterials() {
    if (m_Model) m_Model->materials().RecycleMaterialInstances();
    if (m_Skin) m_Skin->materials().RecycleMaterialInstances();
    m_MaterialBundle.Unload();
}
void AttachmentSlot::RestoreAnimator() {
    if (m_ActorAnimControl) m_ActorAnimControl->RestoreOwnController();
    m_AnimatorBundle.Unload();
}

void AttachmentSlot::DespawnObjects() {
    SetAttahmentBehaviourActive(true);
    m_RenderableAttachmentBehaviors.clear();
    m_RuntimeMainRendererList.clear();
    DestroyEffectsFromConfig();
    UnloadModel();
    DespawnOldAttachments();
    m_ShownRow = nullptr;
    missing.clear();
    faceBundle.clear();
    m_MaterialBundle.Unload();
    m_AnimatorBundle.Unload();
}

void AttachmentSlot::MarkRemoved() {
    CancelLoadings();
    DespawnObjects();
    m_Row = nullptr;
}
// Removes the shown objects. A running load starts again from scratch, because its recipe assumed that they would stay.
void AttachmentSlot::RemoveShown() {
    const IAttachment* next = m_Recipe ? m_Row : nullptr;
    MarkRemoved();
    if (next) Begin(*next);
}
void AttachmentSlot::OnDestroy() {
    MarkRemoved();
}

void AttachmentSlot::RemoveCommonAttachments(const SharedList<int>& components) {
    for (size_t i = 0; i < components.size() && m_ModelBuilder; ++i)
        m_ModelBuilder->RemoveAttachment(ActorModelConfig::GetCommonPartName(int(i)));
}

// ---- hard points

bool AttachmentSlot::GetHardPoint(const std::string& name, Transform*& node) const {
    node = nullptr;
    return m_Model && m_Model->GetHardPoint(name, node);
}
void AttachmentSlot::Reparent(Transform& parentNode) {
    if (Transform* mine = transform()) mine->SetParent(&parentNode, Placement::Local);
    if (m_Model) m_Model->BindHangNodes(*this);
    BindSkin();
}

}  // namespace client
