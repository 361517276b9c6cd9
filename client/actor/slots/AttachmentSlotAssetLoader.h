// Loaders for the assets of a row: model, skin, material, animator controller, face. Each starts loading in its
// constructor and passes its asset to the slot when all of them have finished. Assets that the slot hasn't taken are
// released with the loader. Loaders that failed are kept by the slot, which tries again as soon as the asset is
// available.
#pragma once

#include "client/actor/slots/AttachmentSlot.h"
#include "client/assets/loaders/AssetPoolLoader.h"
#include "client/assets/loaders/AssetRefLoader.h"
#include "client/assets/loaders/UntilThere.h"
#include "engine/animation/AnimatorController.h"

namespace client {

class AttachmentSlotAssetLoader {
public:
    // Whether each kind of asset is loaded synchronously as soon as its bundle is available.
    static inline bool modelLoaderSyncLoadFlag = false, meshLoaderSyncLoadFlag = false,
                       materialLoaderSyncLoadFlag = false, animatorLoaderSyncLoadFlag = false;

    const std::string bundle;  // name of the bundle in the table row

    virtual ~AttachmentSlotAssetLoader() = default;
    bool isDone() const { return m_IsDone; }
    bool hasFailed() const { return m_HasFailed; }
    virtual void OnLoadFinish(AttachmentSlot& slot) = 0;
    virtual AssetQuestion Question() const = 0;  // returns a function that finds out whether the asset is available

protected:
    // `variant`: the bundle for the current level of detail.
    AttachmentSlotAssetLoader(std::string bundle, std::string variant)
        : bundle(std::move(bundle)), m_Variant(std::move(variant)) {}
    void Finish(bool hasCome) {
        m_IsDone = true;
        m_HasFailed = !hasCome;
    }

    const std::string m_Variant;

private:
    bool m_IsDone = false, m_HasFailed = false;
};

// Loads a copy from the pool of attachments.
class AttachmentSlotPooledLoader : public AttachmentSlotAssetLoader {
public:
    ~AttachmentSlotPooledLoader() override;
    AssetQuestion Question() const override { return AskFor<Template>(m_Variant); }

protected:
    AttachmentSlotPooledLoader(const std::string& bundle, const AttachmentSlot& slot);
    void Spawn(bool syncLoad);
    // Passes the object to the slot, ready to be shown. Returns null if loading failed.
    SceneObject* Take(const AttachmentSlot& slot);

    ModelGameObjectSpawner m_Spawner;
    Ref<SceneObject> m_Loaded;
};

// Loads the model. If that of a body is missing, a capsule is shown instead. Missing parts stay invisible.
class AttachmentSlotModelLoader : public AttachmentSlotPooledLoader {
public:
    AttachmentSlotModelLoader(const std::string& bundle, AttachmentSlot& slot);
    void OnLoadFinish(AttachmentSlot& slot) override;
};

class AttachmentSlotFaceLoader : public AttachmentSlotPooledLoader {
public:
    AttachmentSlotFaceLoader(const std::string& bundle, const AttachmentSlot& slot);
    void OnLoadFinish(AttachmentSlot& slot) override;
};

class AttachmentSlotMeshLoader : public AttachmentSlotPooledLoader {
public:
    AttachmentSlotMeshLoader(const std::string& bundle, const AttachmentSlot& slot);
    void OnLoadFinish(AttachmentSlot& slot) override;
};

// Loads the model's material. If it is missing, plain red is used instead.
class AttachmentSlotMaterialLoader : public AttachmentSlotAssetLoader {
public:
    AttachmentSlotMaterialLoader(const std::string& bundle, const AttachmentSlot& slot);
    void OnLoadFinish(AttachmentSlot& slot) override;
    AssetQuestion Question() const override { return AskFor<Material>(m_Variant); }

private:
    static Strong<Material> Substitute();

    AssetRefMaterialLoader m_MaterialLoader;
    Strong<Material> m_LoadedMaterial;
};

// The materials of a renderer that has several.
class MaterialListAsset : public Asset {
public:
    Materials materials;
    BOOST_DESCRIBE_CLASS(MaterialListAsset, (Asset), (materials), (), ())
};

class AttachmentSlotMaterialListLoader : public AttachmentSlotAssetLoader {
public:
    AttachmentSlotMaterialListLoader(const std::string& bundle, const AttachmentSlot& slot);
    void OnLoadFinish(AttachmentSlot& slot) override;
    AssetQuestion Question() const override { return AskFor<MaterialListAsset>(m_Variant); }

private:
    AssetRefLoaderGeneric<MaterialListAsset> m_MaterialLoader;
    Strong<MaterialListAsset> m_LoadedMaterial;
};

// Loads the animator controller. If it is missing, the model keeps its current one.
class AttachmentSlotAnimatorLoader : public AttachmentSlotAssetLoader {
public:
    explicit AttachmentSlotAnimatorLoader(const std::string& bundle);
    void OnLoadFinish(AttachmentSlot& slot) override;
    AssetQuestion Question() const override { return AskFor<RuntimeAnimatorController>(m_Variant); }

private:
    AssetRefLoaderGeneric<RuntimeAnimatorController> m_AnimatorLoader;
    Strong<RuntimeAnimatorController> m_LoadedAnimatorController;
};

}  // namespace client
