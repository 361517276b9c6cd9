// Copies of models and effects ahead of a scene or a fight, as the scripts ask for them:
//
//     PreloadModelAssetLoader::Instance().PreloadModelAssetList({1001, 1002});
//     PreloadEffectAssetLoader::Instance().PreloadEffectAssetList({17});
//
// The next list lets go of what the last one made ready and it doesn't name; entering and leaving the game lets go of
// all.
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/frame/contracts/IGameStateListener.h"

namespace client {

class IAttachment;

// The model code's, until then no model is known.
struct BodyConfigs {
    static inline std::function<const IAttachment*(int modelID)> GetBodyConfig = [](int) { return nullptr; };
    // Makes all parts of a body ready until the answer is dropped.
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
    // The names under which the spawn pool knows what was made ready; none when the id isn't known.
    virtual std::optional<std::vector<std::string>> Warm(int id) = 0;
    const std::string spawnPoolName;

private:
    // Clears what isn't wanted any more, answers what isn't ready yet.
    std::vector<int> FilterWantLoadIds(std::vector<int> wanted) const;
    std::map<int, std::vector<std::string>> idWithPrefabPoolDic;  // of the latest list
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

// Numbered groups of models and effects that are let go together.
class AssetPreloadController {
public:
    static int AddPreloadGroup(const std::vector<int>& models, const std::vector<int>& effects);
    static void Remove(int groupID);

private:
    using AssetPreloadGroup = std::vector<std::shared_ptr<void>>;  // of bodies; effects are warm once
    static inline int s_groupKey = 0;
    static inline std::map<int, AssetPreloadGroup> mPreloadGroups;
};

}  // namespace client
