// A bundle is open for as long as somebody holds it; the last is mostly the cache.
#include "client/assets/bundles/AssetBundleRef.h"
#include "client/assets/pools/ObjectPool.h"
#include "engine/core/Log.h"
#include "engine/core/MainThread.h"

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

void AssetBundleRef::DeleteSelf() {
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
}

}  // namespace client
