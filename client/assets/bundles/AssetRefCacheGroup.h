// Groups of bundles that stay loaded together with the assets already loaded from them, so that a repeated sound, for
// example, doesn't have to be loaded again.
//
//     auto& sounds = AssetRefCacheGroupManager::Instance().CreateAudioClipCacheGroup("SoundManager", false);
//     sounds.Register("sound/sword.ab");
//     sounds.OnAssetLoad("sound/sword.ab", "hit", clip, bundle);
//     if (auto cached = sounds.GetFromCache<AudioClip>("sound/sword.ab", "hit"); cached.asset) Play(cached.asset);
#pragma once

#include "client/assets/bundles/AssetRef.h"
#include "client/frame/base/Singleton.h"
#include "engine/core/Asset.h"
#include "engine/core/OrderedMap.h"

namespace client {

class AssetRefCacheGroup {
public:
    template <class T>
    struct Cached {
        T* asset = nullptr;
        AssetRefPtr assetRef;  // set if the bundle is cached, even if this asset isn't
    };

    virtual ~AssetRefCacheGroup() = default;

    // true: keeps a registered bundle as soon as it is loaded; false: only once an asset from it is loaded
    bool isCacheWhenAssetRefLoaded = false;

    void Register(const std::string& bundle) { m_AssetCacheGroupData.TryAdd(bundle, {}); }
    void UnRegister(const std::string& bundle) { m_AssetCacheGroupData.Remove(bundle); }

    // Call these when a bundle or asset was loaded. The group keeps it if the bundle is registered.
    void OnAssetRefLoaded(const std::string& bundle, const AssetRefPtr& assetRef) {
        OnAssetLoad_Impl(bundle, assetRef);
    }
    void OnAssetLoad(const std::string& bundle, const std::string& name, Asset* asset, const AssetRefPtr& assetRef) {
        if (Data* data = OnAssetLoad_Impl(bundle, assetRef)) data->assetCache[name] = asset;
    }
    template <class T>
    Cached<T> GetFromCache(const std::string& bundle, const std::string& name) const {
        const Data* data = m_AssetCacheGroupData.Find(bundle);
        if (!data || !data->assetRef) return {};
        const Strong<Asset>* asset = data->assetCache.Find(name);
        return {asset ? dynamic_cast<T*>(asset->get()) : nullptr, data->assetRef};
    }

    // Releases the bundles; they stay registered.
    virtual void Clear();
    virtual std::string Report(const std::string& indentation) const;

protected:
    struct Data {
        AssetRefPtr assetRef;
        OrderedMap<std::string, Strong<Asset>> assetCache;
    };
    // Keeps the bundle loaded if it is registered, and returns its entry. Returns null if it isn't registered.
    virtual Data* OnAssetLoad_Impl(const std::string& bundle, const AssetRefPtr& assetRef);

    OrderedMap<std::string, Data> m_AssetCacheGroupData;
};

// Automatically registers the bundles that are loaded most often.
class SmartAssetRefCacheGroup : public AssetRefCacheGroup {
public:
    int minLoadCount = 4;  // bundles loaded less often are ignored
    size_t maxCacheCount = 8;
    float m_CacheInterval = 1;  // seconds after which the bundles are ranked again by how often they were loaded

    void Clear() override;

protected:
    friend class AudioClipCacheGroup;
    Data* OnAssetLoad_Impl(const std::string& bundle, const AssetRefPtr& assetRef) override;

private:
    struct LoadCount {
        std::string assetBundleName;
        int count = 0;
        bool isCached = false;
    };
    void RecordLoadCount(const std::string& bundle);
    void CacheDirtyTick();

    std::vector<LoadCount> m_LoadCount;
    // A bundle that isn't cached must be loaded more often than this before the most loaded bundles are determined
    // again.
    int m_MaxLoadCountLowerLimit = 0;
    float m_CacheTimeStamp = 0;
};

// Keeps the registered bundles with their clips, and in addition the bundles that are loaded most often.
class AudioClipCacheGroup : public AssetRefCacheGroup {
public:
    void Clear() override;
    std::string Report(const std::string& indentation) const override;

protected:
    Data* OnAssetLoad_Impl(const std::string& bundle, const AssetRefPtr& assetRef) override;

private:
    SmartAssetRefCacheGroup m_SmartAudioClipCacheGroup;
};

class AssetRefCacheGroupManager : public Singleton<AssetRefCacheGroupManager> {
public:
    // Creates a group for sounds. Throws DuplicateKey if there is a group with this id.
    AudioClipCacheGroup& CreateAudioClipCacheGroup(const std::string& id, bool isCacheWhenAssetRefLoaded);
    static void Remove(const std::string& id);
    // Notifies the groups that have `isCacheWhenAssetRefLoaded`.
    static void OnAssetRefLoaded(const std::string& bundle, const AssetRefPtr& assetRef);
    std::string Report() const;

private:
    OrderedMap<std::string, std::unique_ptr<AudioClipCacheGroup>> m_AssetRefCacheGroupDict;
};

}  // namespace client
