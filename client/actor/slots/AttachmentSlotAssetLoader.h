// One loader for each piece of a row: model, skin, material, controller, face. It asks for its piece at once and gives
// it to the slot when all others are there, too. What nobody took goes back with it. One whose piece can't be had stays
// with the slot, which begins anew once it can.
#pragma once

#include "client/actor/slots/AttachmentSlot.h"
#include "client/assets/loaders/AssetPoolLoader.h"
#include "client/assets/loaders/AssetRefLoader.h"
#include "client/assets/loaders/UntilThere.h"
#include "engine/animation/AnimatorController.h"

namespace client {

class AttachmentSlotAssetLoader {
public:
    // Load within the frame in which the bundle is there.
    static inline bool modelLoaderSyncLoadFlag = false, meshLoaderSyncLoadFlag = false,
                       materialLoaderSyncLoadFlag = false, animatorLoaderSyncLoadFlag = false;

    const std::string bundle;  // as the row names it

    virtual ~AttachmentSlotAssetLoader() = default;
    bool isDone() const { return m_IsDone; }
    bool hasFailed() const { return m_HasFailed; }
    virtual void OnLoadFinish(AttachmentSlot& slot) = 0;
    virtual AssetQuestion Question() const = 0;  // whether its piece can be had by now

protected:
    // `variant`: that fits how well the wearer is drawn.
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

// A copy from the pool of attachments.
class AttachmentSlotPooledLoader : public AttachmentSlotAssetLoader {
public:
    ~AttachmentSlotPooledLoader() override;
    AssetQuestion Question() const override { return AskFor<Template>(m_Variant); }

protected:
    AttachmentSlotPooledLoader(const std::string& bundle, const AttachmentSlot& slot);
    void Spawn(bool syncLoad);
    // Ready to be shown, and the slot's from now on; none when it never came.
    SceneObject* Take(const AttachmentSlot& slot);

    ModelGameObjectSpawner m_Spawner;
    Ref<SceneObject> m_Loaded;
};

// A capsule stands where a body is missing; of what is worn or carried nothing is seen.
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

// One that fails becomes plain red.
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

// Materials for renderers with several.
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

// One that fails leaves the controller that is there.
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
