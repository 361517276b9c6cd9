// Counts, by bundle name, the requests to keep a bundle loaded. AssetCacheManager doesn't release a bundle while there
// is such a request.
#pragma once

#include "client/frame/base/Singleton.h"

namespace client {

class AssetBundleNameReferenceManager : public Singleton<AssetBundleNameReferenceManager> {
public:
    void RetainAssetBundleName(const std::string& name) { ++m_AssetBundleNameRefCount[name]; }
    // Withdraws one request to keep the bundle. Unknown names are ignored.
    void ReleaseAssetBundleName(const std::string& name) {
        if (auto found = m_AssetBundleNameRefCount.find(name); found != m_AssetBundleNameRefCount.end())
            --found->second;
    }
    int GetAssetBundleNameReferencedCount(const std::string& name) const {
        auto found = m_AssetBundleNameRefCount.find(name);
        return found == m_AssetBundleNameRefCount.end() ? 0 : found->second;
    }
    bool IsRetained(const std::string& name) const { return GetAssetBundleNameReferencedCount(name) > 0; }

private:
    std::unordered_map<std::string, int> m_AssetBundleNameRefCount;
};

}  // namespace client
