// Keeps bundles a little longer than their users do: one that nobody else holds goes every tenth of a second, the least
// recently used first.
#pragma once

#include <list>

#include "client/assets/bundles/AssetBundleRef.h"

namespace client {

class AssetCacheManager : public Component {
public:
    static AssetCacheManager* Instance() { return instance_.get(); }
    // None when it isn't kept, no name is given or nothing is kept at all.
    static AssetRefPtr CachedBundle(const std::string& name);

    float m_TickTime = 0.1f;

    // Answers the record that is kept: the given one, or that of the same name.
    AssetBundleRefPtr CachingAsset(const AssetBundleRefPtr& record);
    // None when it isn't kept. Asking counts as use.
    AssetBundleRefPtr GetCachedAsset(const std::string& name);
    // Lets go of all that nobody else uses or used in the last second, or of everything.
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
    bool m_SkipThisUpdateFrame = false;  // something has just come in
    static inline Ref<AssetCacheManager> instance_;
};

}  // namespace client
