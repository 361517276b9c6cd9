/*
 * Compares the old row with the new one, starts loaders for the pieces that differ and notes which
 * pieces the new row no longer lists. The constructor already starts the loads and takes off the
 * old effects and components, but new pieces are applied only in Finish(). Call that once, after
 * isDone() returns true, because it moves the failed loaders into the slot and empties the list.
 */
#include "client/actor/slots/AttachmentSlotAssetLoaderRecipe.h"

#include "client/actor/model/ActorModelBuilder.h"
#include "client/effects/play/IdleEffectGroupData.h"

namespace client {

// Returns the bundle of the face: that of the owner's custom face, if there is one, otherwise that of the row.
static std::string FaceBundle(const IAttachment& row, const AttachmentSlot& slot) {
    const IActorOwner& owner = slot.actorOwner();
    const std::string face = row.GetFaceABName();
    // A custom face only replaces a face that the row lists. If the row has none, the result is
    // empty, whatever the owner has.
    const bool hasOwn = !face.empty() && owner.supportFaceModel() && !owner.customFaceAssetBundleName().empty();
    return hasOwn ? owner.customFaceAssetBundleName() : face;
}

AttachmentSlotAssetLoaderRecipe::AttachmentSlotAssetLoaderRecipe(const IAttachment* old, const IAttachment& row,
                                                                 AttachmentSlot& slot)
    : m_Row(row), m_Face(FaceBundle(row, slot)) {
    const auto isNew = [&](const std::string& (IAttachment::*piece)() const) {
        // A piece that the slot lacks counts as new even if both rows name the same bundle, so it
        // is tried again.
        return !old || (old->*piece)() != (row.*piece)() || slot.Lacks((row.*piece)());
    };
    // A new model renews everything else. If only the skin name differs, skin and material are
    // loaded, while model and animator stay.
    const bool isNewModel = isNew(&IAttachment::GetABName);
    const bool isNewSkin = isNewModel || isNew(&IAttachment::GetSkinName);
    // Applying the row's shader changes the material itself. So a new shader also needs a newly loaded material: the
    // one that is currently shown may belong to a buff.
    const bool isNewMaterial = isNewSkin || isNew(&IAttachment::GetShaderName) || isNew(&IAttachment::GetMatName);
    const bool isNewAnimator = isNewModel || isNew(&IAttachment::GetAnimName);
    // Compared with the slot's record instead of the old row, because the owner's custom face can
    // change while the row stays the same.
    const bool isNewFace = isNewModel || slot.faceBundle != m_Face || slot.Lacks(m_Face);
    if (old) TakeOffOld(*old, slot);
    if (old && isNewFace && !old->GetFaceABName().empty() && slot.modelBuilder())
        slot.modelBuilder()->RemoveAttachment(ActorModelConfig::GetPartName(eBodyParts::HP_FACE));

    // Adds a loader if the row lists this asset. Otherwise returns true if there is an old asset to remove.
    auto load = [&]<class Loader>(std::type_identity<Loader>, const std::string& bundle, auto&... more) {
        if (!bundle.empty()) m_LoaderList.push_back(std::make_unique<Loader>(bundle, more...));
        return bundle.empty() && old;
    };
    if (isNewModel) m_DropModel = load(std::type_identity<AttachmentSlotModelLoader>(), row.GetABName(), slot);
    // Must stay directly after the model's step, because later loaders would make the list
    // non-empty as well.
    m_NeedToLoadModel = !m_LoaderList.empty();
    if (isNewSkin) m_DropSkin = load(std::type_identity<AttachmentSlotMeshLoader>(), row.GetSkinName(), slot);
    if (isNewMaterial && row.IsMaterialListAsset())
        load(std::type_identity<AttachmentSlotMaterialListLoader>(), row.GetMatName(), slot);
    else if (isNewMaterial)
        m_DropMaterial = load(std::type_identity<AttachmentSlotMaterialLoader>(), row.GetMatName(), slot);
    if (isNewAnimator) m_DropAnimator = load(std::type_identity<AttachmentSlotAnimatorLoader>(), row.GetAnimName());
    if (isNewFace) m_DropFace = load(std::type_identity<AttachmentSlotFaceLoader>(), m_Face, slot);
}

void AttachmentSlotAssetLoaderRecipe::TakeOffOld(const IAttachment& old, AttachmentSlot& slot) const {
    slot.DestroyEffectsFromConfig();
    slot.RemoveCommonAttachments(old.GetComponents());
}

bool AttachmentSlotAssetLoaderRecipe::isEmpty() const {
    const bool drops = m_DropModel || m_DropSkin || m_DropMaterial || m_DropAnimator || m_DropFace;
    return m_LoaderList.empty() && !drops && !m_Row.GetEffects() && m_Row.GetIdleEffectGroup().empty() &&
           !m_Row.GetComponents();
}

bool AttachmentSlotAssetLoaderRecipe::isDone() const {
    // True for an empty list, so a row that only drops pieces or adds effects can finish at once.
    return std::all_of(m_LoaderList.begin(), m_LoaderList.end(), [](const auto& each) { return each->isDone(); });
}

bool AttachmentSlotAssetLoaderRecipe::Finish(AttachmentSlot& slot) {
    if (m_DropModel) slot.UnloadModel();
    if (m_DropSkin) slot.UnloadSkin();
    if (m_DropMaterial) slot.RestoreMaterials();
    if (m_DropAnimator) slot.RestoreAnimator();
    if (m_DropFace) slot.UnloadFace();
    // Runs in the order of creation, model first, so that skin, material, animator and face are
    // applied to the new model.
    for (const auto& each : m_LoaderList) each->OnLoadFinish(slot);
    std::erase_if(m_LoaderList, [](const auto& each) { return !each->hasFailed(); });
    slot.missing = std::exchange(m_LoaderList, {});
    // Recorded even if the face failed to load, which is why the constructor also asks Lacks().
    slot.faceBundle = m_Face;

    slot.LoadEffect(m_Row.GetEffects());
    if (const auto* idle = IdleEffectGroupData::GetEffectIDs(m_Row.GetIdleEffectGroup())) slot.LoadEffect(*idle);
    if (const SharedList<int> components = m_Row.GetComponents(); components && slot.modelBuilder())
        slot.modelBuilder()->RequestLoadCommonComponents(components);
    // True if a model was requested, even if loading it failed.
    return m_NeedToLoadModel;
}

}  // namespace client
