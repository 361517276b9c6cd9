// When a bundle leaves the memory: with the last who holds it, which is mostly the cache; that lets go of one that
// nobody else uses every tenth of a second, the least recently used first.
#include "client/assets/bundles/AssetBundleNameReferenceManager.h"
#include "client/assets/bundles/AssetBundleRef.h"
#include "client/assets/bundles/AssetCacheManager.h"
#include "client/assets/pools/ObjectPool.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "engine/core/Time.h"

namespace client {
namespace {

ObjectPool<AssetBundleRef>& s_AssetBundleRefPool() {
    static auto& pool = *new ObjectPool<AssetBundleRef>("AssetBundleRef");
    return pool;
}

}  // namespace

AssetBundleRefPtr AssetBundleRef::Create(const std::string& name, Bundle* bundle) {
    if (!bundle) LogError("AssetBundleRef() m_AssetBundle == null {}", name);
    AssetBundleRefPtr record(s_AssetBundleRefPool().Get().release());
    ++s_Count;
    record->assetBundleName = name;
    record->assetBundle_ = bundle;
    record->SetUseTimeStamp();
    return record;
}

AssetRefHolder::~AssetRefHolder() {
    if (m_IAssetRef && !IsMainThread()) MainThread::Post([last = m_IAssetRef.detach()] { last->Release(); });
}

// Of bundles that need each other each stays until nobody holds any of them.
void AssetBundleRef::EndCircle() {
    std::vector<AssetBundleRef*> circle{this};
    for (size_t i = 0; i < circle.size(); ++i)
        for (AssetBundleRef* each : circle[i]->m_Circle)
            if (!Contains(circle, each)) circle.push_back(each);
    if (std::any_of(circle.begin(), circle.end(), [](auto* each) { return each->ReferencedCount() > 0; })) return;
    for (AssetBundleRef* each : circle) each->m_Circle.clear();
    for (AssetBundleRef* each : circle) each->DeleteSelf();
}

void AssetBundleRef::DeleteSelf() {
    if (!m_Circle.empty()) return EndCircle();
    --s_Count;
    if (OnDeleteSelfCallback) OnDeleteSelfCallback(*this);
    if (assetBundle_)
        assetBundle_->Unload(unloadFlag == eUnLoadFlag::UnloadAssetBundleFalse ? UnloadAssets::No : UnloadAssets::Yes);
    // One by one, in their order: the last hold on each closes its bundle, which may ask for the rest of them.
    for (AssetBundleRefPtr& record : std::exchange(m_Dependencies, {})) record.reset();

    assetBundle_ = nullptr;
    isDependencyLoadedComplete = false;
    unloadFlag = eUnLoadFlag::UnloadAssetBundleTrue;
    s_AssetBundleRefPool().Recycle(std::unique_ptr<AssetBundleRef>(this));
}

void AssetBundleRef::MarkUnloadFalse() {
    IAssetRef::MarkUnloadFalse();
    for (const AssetBundleRefPtr& record : m_Dependencies) record->IAssetRef::MarkUnloadFalse();
    for (AssetBundleRef* record : m_Circle) record->IAssetRef::MarkUnloadFalse();
}

// ---- the cache, mostly the last that holds a bundle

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

// What goes may have been the last to need others, and its end may reach back here.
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
    m_TickPassed += Time::delta();
    if (m_TickPassed < m_TickTime) return;
    m_TickPassed = 0;
    ReleaseFirst(CanRelease);
}

void AssetCacheManager::Clear(bool clearAll) {
    while (ReleaseFirst(
        [&](auto& record) { return clearAll || (CanRelease(record) && record->IsUseTimeGreaterThan(1)); })) {
    }
}

}  // namespace client
