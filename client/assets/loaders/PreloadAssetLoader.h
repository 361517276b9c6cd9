// Preloads copies of models and effects for a scene or a fight, as requested by scripts:
//
//     PreloadModelAssetLoader::Instance().PreloadModelAssetList({1001, 1002});
//     PreloadEffectAssetLoader::Instance().PreloadEffectAssetList({17});
//
// Each call releases what the previous call has loaded, except for the ids that are also in the new list. Entering or
// leaving the game has the same effect as an empty list.
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/frame/contracts/IGameStateListener.h"

namespace client {

class IAttachment;

// Access to the configurations of models. The code for models sets these functions; until then no model is known.
struct BodyConfigs {
    static inline std::function<const IAttachment*(int modelID)> GetBodyConfig = [](int) { return nullptr; };
    // Loads all parts of a model, and keeps them loaded until the returned object is destroyed.
    static inline std::function<std::shared_ptr<void>(const IAttachment& body)> PreLoad = [](const IAttachment&) {
        return std::shared_ptr<void>();
    };
};

class PreloadAssetLoaderBase : public IGameStateListener {
public:
    void EnterGameState() override { ClearPreloadAsset(); }
    void LeaveGameState() override { ClearPreloadAsset(); }
    void ClearPreloadAsset() { Preload({}); }

protected:
    explicit PreloadAssetLoaderBase(const char* spawnPoolName);
    void Preload(const std::vector<int>& ids);
    // Loads the assets of a model or effect. Returns the names by which the spawn pool knows them, or nothing if the id
    // is unknown.
    virtual std::optional<std::vector<std::string>> Warm(int id) = 0;
    const std::string spawnPoolName;

private:
    // Releases the assets that are no longer wanted, and returns the ids that still have to be loaded.
    std::vector<int> FilterWantLoadIds(std::vector<int> wanted) const;
    // names of the preloaded templates, by model or effect id
    std::map<int, std::vector<std::string>> idWithPrefabPoolDic;
};

class PreloadModelAssetLoader : public PreloadAssetLoaderBase, public Singleton<PreloadModelAssetLoader> {
public:
    void PreloadModelAssetList(const std::vector<int>& ids) { Preload(ids); }

private:
    friend class Singleton<PreloadModelAssetLoader>;
    PreloadModelAssetLoader();
    std::optional<std::vector<std::string>> Warm(int id) override;
};

class PreloadEffectAssetLoader : public PreloadAssetLoaderBase, public Singleton<PreloadEffectAssetLoader> {
public:
    void PreloadEffectAssetList(const std::vector<int>& ids) { Preload(ids); }

private:
    friend class Singleton<PreloadEffectAssetLoader>;
    PreloadEffectAssetLoader();
    std::optional<std::vector<std::string>> Warm(int id) override;
};

// Groups of models and effects that are preloaded together. Removing a group releases its models.
class AssetPreloadController {
public:
    static int AddPreloadGroup(const std::vector<int>& models, const std::vector<int>& effects);
    static void Remove(int groupID);

private:
    // Objects that keep the group's models loaded. Effects have no such objects: they are only preloaded into their
    // pool.
    using AssetPreloadGroup = std::vector<std::shared_ptr<void>>;
    static inline int s_groupKey = 0;
    static inline std::map<int, AssetPreloadGroup> mPreloadGroups;
};

}  // namespace client
