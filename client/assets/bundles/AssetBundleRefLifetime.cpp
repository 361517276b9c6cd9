// Decides when a bundle leaves memory: when its last user releases it. The last user is usually AssetCacheManager,
// which releases one otherwise unused bundle every tenth of a second, the least recently used first.
#include "client/assets/bundles/AssetBundleRef.h"
#include "client/assets/pools/ObjectPool.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"

namespace client {
namespace {

ObjectPool<AssetBundleRef>& s_AssetBundleRefPool() {
    static auto& pool = *new ObjectPool<AssetBundleRef>("AssetBundleRef");
    return pool;
}

// Bundles that depend on each other. If they held references to each other, none of them would ever be released.
// Instead, all of them stay loaded until nobody uses any of them.
std::unordered_map<AssetBundleRef*, std::vector<AssetBundleRef*>>& circles() {
    static auto& all = *new std::unordered_map<AssetBundleRef*, std::vector<AssetBundleRef*>>;
    return all;
}

// Returns all bundles of the cycle to which the record belongs, itself included; empty if it isn't part of a cycle.
std::vector<AssetBundleRef*> CircleOf(AssetBundleRef* record) {
    std::vector<AssetBundleRef*> circle;
    if (circles().contains(record)) circle.push_back(record);
    for (size_t i = 0; i < circle.size(); ++i)
        for (AssetBundleRef* each : circles()[circle[i]])
            if (!Contains(circle, each)) circle.push_back(each);
    return circle;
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

void AssetBundleRef::AddDependency(AssetBundleRefPtr record) {
    if (record.get() == this) return;
    // Bundles that depend on each other are recorded in `circles()`, because references in both directions would keep
    // them loaded for ever. The manifest also lists indirect dependencies, so all bundles of a cycle name each other.
    const AssetBundleRefPtr self(this);
    if (RemoveFirst(record->m_Dependencies, self)) {
        circles()[this].push_back(record.get());
        circles()[record.get()].push_back(this);
    } else if (!Contains(m_Dependencies, record) && !Contains(CircleOf(this), record.get())) {
        m_Dependencies.push_back(std::move(record));
    }
}

void AssetBundleRef::DeleteSelf() {
    const std::vector<AssetBundleRef*> circle = CircleOf(this);
    if (std::any_of(circle.begin(), circle.end(), [](auto* each) { return each->ReferencedCount() > 0; })) return;
    for (AssetBundleRef* each : circle) circles().erase(each);
    for (AssetBundleRef* each : circle)
        if (each != this) each->DeleteSelf();

    --s_Count;
    if (OnDeleteSelfCallback) OnDeleteSelfCallback(*this);
    if (assetBundle_)
        assetBundle_->Unload(unloadFlag == eUnLoadFlag::UnloadAssetBundleFalse ? UnloadAssets::No : UnloadAssets::Yes);
    // Released one by one, in order: the last reference to a dependency closes its bundle, which may access the
    // remaining ones.
    for (AssetBundleRefPtr& record : std::exchange(m_Dependencies, {})) record.reset();

    assetBundle_ = nullptr;
    isDependencyLoadedComplete = false;
    unloadFlag = eUnLoadFlag::UnloadAssetBundleTrue;
    s_AssetBundleRefPool().Recycle(std::unique_ptr<AssetBundleRef>(this));
}

void AssetBundleRef::MarkUnloadFalse() {
    IAssetRef::MarkUnloadFalse();
    for (const AssetBundleRefPtr& record : m_Dependencies) record->IAssetRef::MarkUnloadFalse();
    for (AssetBundleRef* record : CircleOf(this)) record->IAssetRef::MarkUnloadFalse();
}

}  // namespace client
