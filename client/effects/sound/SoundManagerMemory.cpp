// Decides which sounds stay loaded, and for how long.
#include "client/assets/patch/WWWLoader.h"
#include "client/effects/sound/SoundManager.h"
#include "engine/core/Lists.h"
#include "engine/core/Time.h"

namespace client {

static const std::string cacheName = "SoundManager";

static bool MoveToEnd(std::vector<AssetRefPtr>& list, const AssetRefPtr& ref) {
    auto found = std::find(list.begin(), list.end(), ref);
    if (found == list.end()) return false;
    std::rotate(found, found + 1, list.end());
    return true;
}

void SoundManager::AddAssetRef(const AssetRefPtr& newAssetRef, bool shortSound) {
    if (!newAssetRef || MoveToEnd(m_AudioAssetBundleUsage, newAssetRef)) return;
    m_AudioAssetBundleUsage.push_back(newAssetRef);
    if (!shortSound || MoveToEnd(m_CachedAssetBundleUsage, newAssetRef)) return;
    if (m_CachedAssetBundleUsage.size() >= MAX_CACHE) m_CachedAssetBundleUsage.erase(m_CachedAssetBundleUsage.begin());
    m_CachedAssetBundleUsage.push_back(newAssetRef);
}

void SoundManager::Update() {
    for (auto& [key, group] : m_SoundGroups) group->Update();
    ReleaseUnusedBundle();
}

// Releases at most one bundle per second: the least recently used one that nobody holds any more except the
// SoundManager and the AssetCacheManager.
void SoundManager::ReleaseUnusedBundle() {
    if (!Time::IsDue(soundCacheUpdateTimePass, soundCacheUpdateTime)) return;
    auto alone =
        std::find_if(m_AudioAssetBundleUsage.begin(), m_AudioAssetBundleUsage.end(), [this](const AssetRefPtr& ref) {
            const bool isCached = Contains(m_CachedAssetBundleUsage, ref);  // the cache list holds a reference, too
            return ref->ReferencedCount() <= 2 + isCached;
        });
    if (alone != m_AudioAssetBundleUsage.end()) m_AudioAssetBundleUsage.erase(alone);
}

void SoundManager::ReleaseAll() {
    for (auto& [key, group] : m_SoundGroups) group->Clear();
    m_AudioAssetBundleUsage.clear();
    m_CachedAssetBundleUsage.clear();
}

void SoundManager::OnDestroy() {
    ReleaseAll();
    if (m_AudioClipAssetCacheGroup) AssetRefCacheGroupManager::Remove(cacheName);
}

AudioClipCacheGroup& SoundManager::audioClipAssetCacheGroup() {
    if (!m_AudioClipAssetCacheGroup)
        m_AudioClipAssetCacheGroup = &AssetRefCacheGroupManager::Instance().CreateAudioClipCacheGroup(cacheName, false);
    return *m_AudioClipAssetCacheGroup;
}
void SoundManager::RegisterAssetCache(int id) {
    if (const AssetData* sound = Find(id)) audioClipAssetCacheGroup().Register(sound->assetBundleName);
}
void SoundManager::UnRegisterAssetCache(int id) {
    if (const AssetData* sound = Find(id)) audioClipAssetCacheGroup().UnRegister(sound->assetBundleName);
}

bool SoundManager::MustBeDownloaded(const AssetData& sound) {
    if (sound.playWhenDownloaded) return false;
    WWWLoader* loader = WWWLoader::Instance();
    return loader && loader->TryStartDownload(sound.assetBundleName);
}

}  // namespace client
