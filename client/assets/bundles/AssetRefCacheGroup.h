// Groups of registered bundles that stay loaded together with the assets already taken from them, so that a sound
// played again needs no load.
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
        AssetRefPtr assetRef;  // also for an asset that was never handed in
    };

    virtual ~AssetRefCacheGroup() = default;

    bool isCacheWhenAssetRefLoaded = false;  // wants to hear of every bundle that is loaded

    void Register(const std::string& bundle) { m_AssetCacheGroupData.TryAdd(bundle, {}); }
    void UnRegister(const std::string& bundle) { m_AssetCacheGroupData.Remove(bundle); }

    // Something was loaded; the group keeps what it is registered for.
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

    // Lets go of the bundles; they stay registered.
    virtual void Clear();
    virtual std::string Report(const std::string& indentation) const;

protected:
    struct Data {
        AssetRefPtr assetRef;
        OrderedMap<std::string, Strong<Asset>> assetCache;
    };
    // None when the bundle isn't registered.
    virtual Data* OnAssetLoad_Impl(const std::string& bundle, const AssetRefPtr& assetRef);

    OrderedMap<std::string, Data> m_AssetCacheGroupData;
};

// Registers by itself what is loaded most often.
class SmartAssetRefCacheGroup : public AssetRefCacheGroup {
public:
    int minLoadCount = 4;  // before that a bundle isn't considered
    size_t maxCacheCount = 8;
    float m_CacheInterval = 1;  // seconds between two rankings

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
    int m_MaxLoadCountLowerLimit = 0;  // more loads than this change the ranking
    float m_CacheTimeStamp = 0;
};

// The registered bundles with their clips; beside them the ones played most often stay loaded.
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
    // Throws DuplicateKey for a name that is taken.
    AudioClipCacheGroup& CreateAudioClipCacheGroup(const std::string& id, bool isCacheWhenAssetRefLoaded);
    static void Remove(const std::string& id);
    // Offers a new bundle to the groups that want to hear of all.
    static void OnAssetRefLoaded(const std::string& bundle, const AssetRefPtr& assetRef);
    std::string Report() const;

private:
    OrderedMap<std::string, std::unique_ptr<AudioClipCacheGroup>> m_AssetRefCacheGroupDict;
};

}  // namespace client
