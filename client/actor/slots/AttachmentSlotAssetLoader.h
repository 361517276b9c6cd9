// One loader for each piece of a row: model, skin, material, controller, face. It asks for its piece at once and gives
// it to the slot when all others are there, too. What nobody took goes back with it.
#pragma once

#include "client/actor/slots/AttachmentSlot.h"
#include "client/assets/loaders/AssetPoolLoader.h"
#include "client/assets/loaders/AssetRefLoader.h"
#include "engine/animation/AnimatorController.h"

namespace client {

class AttachmentSlotAssetLoader {
public:
    // Load within the frame in which the bundle is there.
    static inline bool modelLoaderSyncLoadFlag = false, meshLoaderSyncLoadFlag = false,
                       materialLoaderSyncLoadFlag = false, animatorLoaderSyncLoadFlag = false;

    virtual ~AttachmentSlotAssetLoader() = default;
    bool isDone() const { return m_IsDone; }
    virtual void OnLoadFinish(AttachmentSlot& slot) = 0;

protected:
    bool m_IsDone = false;
};

// A copy from the pool of attachments.
class AttachmentSlotPooledLoader : public AttachmentSlotAssetLoader {
public:
    ~AttachmentSlotPooledLoader() override;

protected:
    void Spawn(const std::string& bundle, const AttachmentSlot& slot, bool syncLoad);
    // Ready to be shown, and the slot's from now on; none when it never came.
    SceneObject* Take(const AttachmentSlot& slot);

    ModelGameObjectSpawner m_Spawner;
    Ref<SceneObject> m_Loaded;

    AttachmentSlotPooledLoader();
    virtual SceneObject* Substitute() { return nullptr; }
};

class AttachmentSlotModelLoader : public AttachmentSlotPooledLoader {
public:
    AttachmentSlotModelLoader(const std::string& bundle, AttachmentSlot& slot);
    void OnLoadFinish(AttachmentSlot& slot) override;

protected:
    SceneObject* Substitute() override;  // a capsule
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

private:
    AssetRefLoaderGeneric<MaterialListAsset> m_MaterialLoader;
    Strong<MaterialListAsset> m_LoadedMaterial;
};

// One that fails leaves the controller that is there.
class AttachmentSlotAnimatorLoader : public AttachmentSlotAssetLoader {
public:
    explicit AttachmentSlotAnimatorLoader(const std::string& bundle);
    void OnLoadFinish(AttachmentSlot& slot) override;

private:
    AssetRefLoaderGeneric<RuntimeAnimatorController> m_AnimatorLoader;
    Strong<RuntimeAnimatorController> m_LoadedAnimatorController;
};

}  // namespace client
