// Keeps bundles loaded for some time after their users have released them. Every tenth of a second it releases one
// bundle that nobody else uses, the least recently used first.
#pragma once

#include <list>

#include "client/assets/bundles/AssetBundleRef.h"

namespace client {

class AssetCacheManager : public Component {
public:
    static AssetCacheManager* Instance() { return instance_.get(); }
    // Returns a cached bundle. Returns null if the bundle isn't cached, the name is empty, or there is no cache.
    static AssetRefPtr CachedBundle(const std::string& name);

    float m_TickTime = 0.1f;

    // Adds a bundle to the cache and returns its record. If a bundle of this name is cached already, returns that one's
    // record instead.
    AssetBundleRefPtr CachingAsset(const AssetBundleRefPtr& record);
    // Returns a cached bundle, which counts as a use, or null if it isn't cached.
    AssetBundleRefPtr GetCachedAsset(const std::string& name);
    // Releases all bundles that nobody else uses and that weren't used in the last second. With `clearAll` it releases
    // everything.
    void Clear(bool clearAll);
    size_t AssetCount() const { return m_CachedAsset.size(); }

    void Awake() override { instance_ = this; }
    void Update() override;

    BOOST_DESCRIBE_CLASS(AssetCacheManager, (Component), (m_TickTime), (), ())

private:
    static bool CanRelease(const AssetBundleRefPtr& record);
    template <class Condition>
    bool ReleaseFirst(Condition condition);

    std::list<AssetBundleRefPtr> m_CachedAsset;  // least recently used first
    float m_TickPassed = 0;
    bool m_SkipThisUpdateFrame = false;  // a bundle was just added, so the next update releases nothing
    static inline Ref<AssetCacheManager> instance_;
};

}  // namespace client
