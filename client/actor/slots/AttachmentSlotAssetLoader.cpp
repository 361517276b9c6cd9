/*
 * Fetches the pieces of a table row and hands them to a slot in two separate steps. A constructor
 * sends the request for its bundle; the callback stores the result and reports success or failure
 * through Finish(). The slot gets nothing until OnLoadFinish() is called, which needs the request
 * to be done. The callbacks capture `this`, so a loader must stay at one address while its request
 * is pending.
 */
#include "client/actor/slots/AttachmentSlotAssetLoader.h"

#include "client/actor/model/ActorModelBuilder.h"
#include "client/assets/bundles/AssetBundleNameLOD.h"
#include "client/assets/pools/PoolManager.h"
#include "client/common/components/RendererLOD.h"
#include "client/render/quality/EntityQuality.h"
#include "engine/animation/Animator.h"
#include "engine/core/Log.h"
#include "engine/render/ShapeObject.h"

namespace client {
namespace {

// Returns the bundle variant for the current level of detail.
std::string MeshBundle(const std::string& name, const AttachmentSlot& slot) {
    // Without LOD settings the row's name is used unchanged. The result becomes m_Variant, so
    // Question() asks for the same variant that was requested here.
    const EntityLODSettingData* lod = slot.actorOwner().lodSetting();
    return lod ? AssetBundleNameLOD::Instance().GetAssetBundleNameLOD(name, lod->meshQuality) : name;
}
std::string MaterialBundle(const std::string& name, const AttachmentSlot& slot) {
    const EntityLODSettingData* lod = slot.actorOwner().lodSetting();
    return lod ? AssetBundleNameLOD::Instance().GetMaterialAssetBundleNameLOD(name, lod->materialQuality) : name;
}

}  // namespace

// ---- pooled objects

AttachmentSlotPooledLoader::AttachmentSlotPooledLoader(const std::string& bundle, const AttachmentSlot& slot)
    : AttachmentSlotAssetLoader(bundle, MeshBundle(bundle, slot)), m_Spawner(PreDefinedSpawnPools::Attachments) {}

AttachmentSlotPooledLoader::~AttachmentSlotPooledLoader() {
    // Set only if an object arrived and Take() was not called, for example because a newer row
    // replaced this one during loading.
    if (m_Loaded) AttachmentSlot::GiveBack(*m_Loaded);
}

// Called by the derived constructors instead of the base one, because the model loader has to
// install its download callback first.
void AttachmentSlotPooledLoader::Spawn(bool syncLoad) {
    m_Spawner.SpawnGameObject(
        m_Variant, "",
        [this](const PooledAssetPtr& asset) {
            // A failed load is done too; otherwise one missing bundle would keep the whole row
            // waiting.
            Finish(asset != nullptr);
            if (asset)
                m_Loaded = &asset->gameObject();
            else
                LogError("unable to load {}", bundle);
        },
        syncLoad);
}

SceneObject* AttachmentSlotPooledLoader::Take(const AttachmentSlot& slot) {
    SceneObject* loaded = m_Loaded.get();
    // From here on the object belongs to the slot: the destructor no longer gives it back, and a
    // second call returns null.
    m_Loaded = nullptr;
    if (!loaded) return nullptr;
    loaded->SetActive(true);
    if (auto* detail = loaded->GetComponent<LODBase>(); detail && slot.modelBuilder())
        detail->SetLOD(slot.modelBuilder()->rendererLOD);
    return loaded;
}

AttachmentSlotModelLoader::AttachmentSlotModelLoader(const std::string& bundle, AttachmentSlot& slot)
    : AttachmentSlotPooledLoader(bundle, slot) {
    // Has to be set before Spawn() sends the request. The callback refers to the slot, which must
    // therefore outlive the request.
    if (slot.enableLoadingEffect)
        m_Spawner.needDownloadCallback = [&slot](bool wait) { slot.OnShowDownloadEffect(wait); };
    Spawn(modelLoaderSyncLoadFlag);
}

static SceneObject& MakeStandIn() {
    SceneObject& capsule = CreateShape(ShapeKind::Capsule);
    capsule.AddComponent<Animator>();
    AttachmentBehavior& model = capsule.AddComponent<AttachmentBehavior>([&](AttachmentBehavior& each) {
        each.RendererArray = {capsule.GetComponent<Renderer>()};
        each.isStandIn = true;
    });
    model.Prepare();
    return capsule;
}
void AttachmentSlotModelLoader::OnLoadFinish(AttachmentSlot& slot) {
    SceneObject* loaded = Take(slot);
    // A body gets the capsule, but hasFailed() stays true, so the loader is still kept for another
    // try. For other parts, UnloadModel() removes the previous row's model, which would otherwise
    // stay visible.
    if (!loaded && slot.bodyPartID == eBodyParts::BODY) loaded = &MakeStandIn();
    if (loaded)
        slot.OnModelLoadFinish(*loaded);
    else
        slot.UnloadModel();
}

AttachmentSlotFaceLoader::AttachmentSlotFaceLoader(const std::string& bundle, const AttachmentSlot& slot)
    : AttachmentSlotPooledLoader(bundle, slot) {
    Spawn(modelLoaderSyncLoadFlag);
}
void AttachmentSlotFaceLoader::OnLoadFinish(AttachmentSlot& slot) {
    SceneObject* loaded = Take(slot);
    if (!loaded) return;
    // Take() has just activated the object, so the owner's setting has to be applied afterwards.
    loaded->SetActive(slot.actorOwner().isFaceModelVisible());
    slot.OnFaceLoaded(*loaded);
}

AttachmentSlotMeshLoader::AttachmentSlotMeshLoader(const std::string& bundle, const AttachmentSlot& slot)
    : AttachmentSlotPooledLoader(bundle, slot) {
    Spawn(meshLoaderSyncLoadFlag);
}
void AttachmentSlotMeshLoader::OnLoadFinish(AttachmentSlot& slot) {
    if (SceneObject* loaded = Take(slot)) slot.OnMeshLoadFinish(*loaded);
}

// ---- assets

AttachmentSlotMaterialLoader::AttachmentSlotMaterialLoader(const std::string& bundle, const AttachmentSlot& slot)
    : AttachmentSlotAssetLoader(bundle, MaterialBundle(bundle, slot)) {
    m_MaterialLoader.LoadAsset(m_Variant, "",
                               [this](Material* material) {
                                   Finish(material != nullptr);
                                   if (!material) LogError("unable to load Material {}", m_Variant);
                                   // With the substitute, OnLoadFinish() has a material to pass
                                   // on, while the loader still counts as failed and is kept for
                                   // another try.
                                   m_LoadedMaterial = material ? Strong<Material>(material) : Substitute();
                               },
                               {eABLoadPriority::eAboveNormal, materialLoaderSyncLoadFlag});
}
void AttachmentSlotMaterialLoader::OnLoadFinish(AttachmentSlot& slot) {
    // The bundle reference goes along with the material, because a loader that succeeded is
    // destroyed soon after this call.
    slot.OnLoadBodyMaterials({m_LoadedMaterial}, m_MaterialLoader.assetRef());
}

// Returns a plain red material, which makes it noticeable that the real one is missing.
Strong<Material> AttachmentSlotMaterialLoader::Substitute() {
    Strong<Material> red = MakeAsset<Material>(Shader::Find("Custom/Common/Color"));
    red->SetColor("_Color", {1, 0, 0, 1});
    return red;
}

AttachmentSlotMaterialListLoader::AttachmentSlotMaterialListLoader(const std::string& bundle,
                                                                   const AttachmentSlot& slot)
    : AttachmentSlotAssetLoader(bundle, MaterialBundle(bundle, slot)) {
    m_MaterialLoader.LoadAsset(m_Variant, "",
                               [this](MaterialListAsset* list) {
                                   // Unlike for a single material there is no substitute: after a
                                   // failure the pointer is null, and OnLoadFinish() leaves the
                                   // slot's materials as they are.
                                   Finish(list != nullptr);
                                   m_LoadedMaterial = list;
                               },
                               {eABLoadPriority::eAboveNormal, materialLoaderSyncLoadFlag});
}
void AttachmentSlotMaterialListLoader::OnLoadFinish(AttachmentSlot& slot) {
    if (m_LoadedMaterial) slot.OnLoadBodyMaterials(m_LoadedMaterial->materials, m_MaterialLoader.assetRef());
}

// Controllers have no level of detail, so the row's name serves as the variant too.
AttachmentSlotAnimatorLoader::AttachmentSlotAnimatorLoader(const std::string& bundle)
    : AttachmentSlotAssetLoader(bundle, bundle) {
    m_AnimatorLoader.LoadAsset(bundle, "",
                               [this](RuntimeAnimatorController* controller) {
                                   Finish(controller != nullptr);
                                   m_LoadedAnimatorController = controller;
                               },
                               {eABLoadPriority::eBelowNormal, animatorLoaderSyncLoadFlag});
}
void AttachmentSlotAnimatorLoader::OnLoadFinish(AttachmentSlot& slot) {
    if (m_LoadedAnimatorController) slot.OnAnimatorLoadFinish(*m_LoadedAnimatorController, m_AnimatorLoader.assetRef());
}

}  // namespace client
