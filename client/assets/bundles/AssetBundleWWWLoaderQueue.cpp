// Limits how many bundles load at the same time (`loadAssetMaxCount`). The most urgent request is next, then the
// oldest.
#include "client/assets/bundles/AssetBundleWWWLoader.h"
#include "client/assets/bundles/IPerformanceSetting.h"

namespace client {

void AssetBundleWWWLoader::LoadWWW(const std::string& name, eABLoadPriority priority, LoadFromFileMode mode,
                                   Callback callback) {
    if (auto found = m_TotalLoadingWWWAssets.find(name); found != m_TotalLoadingWWWAssets.end()) {
        found->second->callbacks.push_back(std::move(callback));
        if (found->second->CheckPriorityChange(int8_t(priority))) m_WaitingNeedSort = true;
        return;
    }
    Entry entry = std::make_shared<Group>();
    entry->priority = int8_t(priority);
    entry->assetBundleName = name;
    entry->loadFromFileMode = mode;
    entry->callbacks.push_back(std::move(callback));
    AppendWWWAssetCallbackGroup(entry);
}

void AssetBundleWWWLoader::AppendWWWAssetCallbackGroup(const Entry& entry) {
    entry->id = ++s_LoadGUID;
    m_TotalLoadingWWWAssets[entry->assetBundleName] = entry;
    m_WaitingWWWAssets.push_back(entry);
    m_WaitingNeedSort = true;
}

int AssetBundleWWWLoader::GetWaitingForDownloadFinishCount() const {
    return int(std::count_if(m_LoadingWWWAssets.begin(), m_LoadingWWWAssets.end(),
                             [](auto& entry) { return entry->needDownload; }));
}

void AssetBundleWWWLoader::Update() {
    if (!m_WaitingWWWAssets.empty()) StartNextLoading();
}

void AssetBundleWWWLoader::StartNextLoading() {
    // Loads that wait for a download don't count towards the limit.
    int limit = std::max(
        1, AssetBundleSystemLocator::performanceSetting->loadAssetMaxCount() + GetWaitingForDownloadFinishCount());
    int count = std::min(limit - GetLoadingCount(), int(m_WaitingWWWAssets.size()));
    if (count <= 0) return;
    if (std::exchange(m_WaitingNeedSort, false))
        std::sort(m_WaitingWWWAssets.begin(), m_WaitingWWWAssets.end(), ByPriority);
    std::vector<Entry> next(m_WaitingWWWAssets.begin(), m_WaitingWWWAssets.begin() + count);
    m_WaitingWWWAssets.erase(m_WaitingWWWAssets.begin(), m_WaitingWWWAssets.begin() + count);
    m_LoadingWWWAssets.insert(m_LoadingWWWAssets.end(), next.begin(), next.end());
    for (Entry& entry : next) StartSequence(Load(std::move(entry)));
}

}  // namespace client
