#include "client/assets/bundles/AssetRefCacheGroup.h"

#include "engine/core/Time.h"

namespace client {

// ---- AssetRefCacheGroup: registered bundles

AssetRefCacheGroup::Data* AssetRefCacheGroup::OnAssetLoad_Impl(const std::string& bundle, const AssetRefPtr& assetRef) {
    Data* data = m_AssetCacheGroupData.Find(bundle);
    if (data && !data->assetRef) data->assetRef = assetRef;
    return data;
}

void AssetRefCacheGroup::Clear() {
    for (auto& [bundle, data] : m_AssetCacheGroupData) {
        data.assetRef = nullptr;
        for (auto& [name, asset] : data.assetCache)
            // the asset was destroyed with its bundle; releasing the reference frees its memory
            if (!asset) asset = nullptr;
    }
}

std::string AssetRefCacheGroup::Report(const std::string& indentation) const {
    std::string report;
    for (auto& [bundle, data] : m_AssetCacheGroupData) {
        if (!data.assetRef) continue;
        report += indentation + bundle + "\n";
        for (auto& [name, asset] : data.assetCache)
            report += indentation + indentation + (name.empty() && asset ? asset->name() : name) + "\n";
    }
    return report;
}

// ---- SmartAssetRefCacheGroup: bundles that are loaded often

AssetRefCacheGroup::Data* SmartAssetRefCacheGroup::OnAssetLoad_Impl(const std::string& bundle,
                                                                    const AssetRefPtr& assetRef) {
    RecordLoadCount(bundle);
    return AssetRefCacheGroup::OnAssetLoad_Impl(bundle, assetRef);
}

void SmartAssetRefCacheGroup::RecordLoadCount(const std::string& bundle) {
    auto found = std::find_if(m_LoadCount.begin(), m_LoadCount.end(),
                              [&](auto& each) { return each.assetBundleName == bundle; });
    if (found == m_LoadCount.end())
        m_LoadCount.push_back({bundle, 1});
    else if (++found->count > m_MaxLoadCountLowerLimit && !found->isCached)
        CacheDirtyTick();
}

void SmartAssetRefCacheGroup::CacheDirtyTick() {
    if (Time::time() - m_CacheTimeStamp < m_CacheInterval) return;
    m_CacheTimeStamp = Time::time();
    std::stable_sort(m_LoadCount.begin(), m_LoadCount.end(), [](auto& a, auto& b) { return a.count > b.count; });
    m_MaxLoadCountLowerLimit = minLoadCount;
    for (size_t i = 0; i < m_LoadCount.size(); ++i) {
        LoadCount& each = m_LoadCount[i];
        if (i < maxCacheCount) {
            if (each.count < minLoadCount) return;
            m_MaxLoadCountLowerLimit = each.count;
            each.isCached = true;
            Register(each.assetBundleName);
        } else if (std::exchange(each.isCached, false)) {
            UnRegister(each.assetBundleName);
        }
    }
}

void SmartAssetRefCacheGroup::Clear() {
    for (LoadCount& each : m_LoadCount)
        if (std::exchange(each.isCached, false)) UnRegister(each.assetBundleName);
    AssetRefCacheGroup::Clear();
}

// ---- AudioClipCacheGroup

AssetRefCacheGroup::Data* AudioClipCacheGroup::OnAssetLoad_Impl(const std::string& bundle,
                                                                const AssetRefPtr& assetRef) {
    if (Data* data = AssetRefCacheGroup::OnAssetLoad_Impl(bundle, assetRef)) return data;
    m_SmartAudioClipCacheGroup.OnAssetLoad_Impl(bundle, assetRef);
    return nullptr;
}

void AudioClipCacheGroup::Clear() {
    AssetRefCacheGroup::Clear();
    m_SmartAudioClipCacheGroup.Clear();
}

std::string AudioClipCacheGroup::Report(const std::string& indentation) const {
    return AssetRefCacheGroup::Report(indentation) + indentation + "SmartAudioClipCacheGroup:\n" +
           m_SmartAudioClipCacheGroup.Report(indentation + indentation);
}

// ---- AssetRefCacheGroupManager

AudioClipCacheGroup& AssetRefCacheGroupManager::CreateAudioClipCacheGroup(const std::string& id,
                                                                          bool isCacheWhenAssetRefLoaded) {
    AudioClipCacheGroup& group = *m_AssetRefCacheGroupDict.Add(id, std::make_unique<AudioClipCacheGroup>());
    group.isCacheWhenAssetRefLoaded = isCacheWhenAssetRefLoaded;
    return group;
}

void AssetRefCacheGroupManager::Remove(const std::string& id) {
    if (SharedInstance()) SharedInstance()->m_AssetRefCacheGroupDict.Remove(id);
}

void AssetRefCacheGroupManager::OnAssetRefLoaded(const std::string& bundle, const AssetRefPtr& assetRef) {
    if (!SharedInstance()) return;
    for (auto& [id, group] : SharedInstance()->m_AssetRefCacheGroupDict)
        if (group->isCacheWhenAssetRefLoaded) group->OnAssetRefLoaded(bundle, assetRef);
}

std::string AssetRefCacheGroupManager::Report() const {
    std::string report;
    for (auto& [id, group] : m_AssetRefCacheGroupDict) report += id + "\n" + group->Report("\t");
    return report;
}

}  // namespace client
