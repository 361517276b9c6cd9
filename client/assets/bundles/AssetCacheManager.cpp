#include "client/assets/bundles/AssetCacheManager.h"

#include "client/assets/bundles/AssetBundleNameReferenceManager.h"
#include "client/assets/bundles/AssetBundleRef.h"
#include "engine/core/Time.h"

namespace client {

AssetRefPtr AssetCacheManager::CachedBundle(const std::string& name) {
    AssetCacheManager* cache = Instance();
    return cache && !name.empty() ? AssetRefPtr(cache->GetCachedAsset(name)) : nullptr;
}

AssetBundleRefPtr AssetCacheManager::GetCachedAsset(const std::string& name) {
    auto found =
        std::find_if(m_CachedAsset.begin(), m_CachedAsset.end(), [&](auto& record) { return record->name() == name; });
    if (found == m_CachedAsset.end()) return nullptr;
    m_CachedAsset.splice(m_CachedAsset.end(), m_CachedAsset, found);
    (*found)->SetUseTimeStamp();
    return *found;
}

AssetBundleRefPtr AssetCacheManager::CachingAsset(const AssetBundleRefPtr& record) {
    if (AssetBundleRefPtr cached = GetCachedAsset(record->name())) return cached;
    m_CachedAsset.push_back(record);
    m_SkipThisUpdateFrame = true;
    record->SetUseTimeStamp();
    return record;
}

bool AssetCacheManager::CanRelease(const AssetBundleRefPtr& record) {
    return record->ReferencedCount() == 1 && !AssetBundleNameReferenceManager::Instance().IsRetained(record->name());
}

// Releases the first bundle that meets the condition. It is taken out of the list before, since its release may release
// other bundles and call this class again.
template <class Condition>
bool AssetCacheManager::ReleaseFirst(Condition condition) {
    auto found = std::find_if(m_CachedAsset.begin(), m_CachedAsset.end(), condition);
    if (found == m_CachedAsset.end()) return false;
    std::list<AssetBundleRefPtr> last;
    last.splice(last.end(), m_CachedAsset, found);
    return true;
}

void AssetCacheManager::Update() {
    if (std::exchange(m_SkipThisUpdateFrame, false)) return;
    if (!Time::IsDue(m_TickPassed, m_TickTime)) return;
    ReleaseFirst(CanRelease);
}

void AssetCacheManager::Clear(bool clearAll) {
    while (ReleaseFirst(
        [&](auto& record) { return clearAll || (CanRelease(record) && record->IsUseTimeGreaterThan(1)); })) {
    }
}

}  // namespace client
