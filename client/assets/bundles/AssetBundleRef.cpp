#include "client/assets/bundles/AssetBundleRef.h"

#include "client/assets/pools/ObjectPool.h"
#include "client/common/AssetUtils.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"
#include "engine/core/MainThread.h"

namespace client {
namespace {

ObjectPool<AssetBundleRef>& s_AssetBundleRefPool() {
    static auto& pool = *new ObjectPool<AssetBundleRef>("AssetBundleRef");
    return pool;
}

}  // namespace

AssetRefHolder::~AssetRefHolder() {
    if (m_IAssetRef && !IsMainThread()) MainThread::Post([last = m_IAssetRef.detach()] { last->Release(); });
}

AssetBundleRefPtr AssetBundleRef::Create(const std::string& name, Bundle* bundle) {
    if (!bundle) LogError("AssetBundleRef() m_AssetBundle == null {}", name);
    AssetBundleRefPtr record(s_AssetBundleRefPool().Get().release());
    ++s_Count;
    record->assetBundleName = name;
    record->assetBundle_ = bundle;
    record->SetUseTimeStamp();
    return record;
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

std::vector<std::string> AssetBundleRef::GetAllAssetNames() const {
    std::vector<std::string> names;
    for (const Bundle::Entry& entry : assetBundle_->entries()) names.push_back(entry.name);
    return names;
}

Asset* AssetBundleRef::LoadAsset(std::string_view asset, const std::type_info& wanted) {
    AssetUtils::MarkIO();
    return assetBundle_ ? assetBundle_->Load(asset, wanted) : nullptr;
}

void AssetBundleRef::Renew(Bundle& copy) {
    if (Ref<Bundle> damaged = std::exchange(assetBundle_, &copy)) damaged->Unload(UnloadAssets::No);
}

void AssetBundleRef::AddDependency(AssetBundleRefPtr record) {
    if (record.get() != this && !Contains(m_Dependencies, record)) m_Dependencies.push_back(std::move(record));
}

void AssetBundleRef::MarkUnloadFalse() {
    IAssetRef::MarkUnloadFalse();
    for (const AssetBundleRefPtr& record : m_Dependencies) record->IAssetRef::MarkUnloadFalse();
}

void AssetBundleRef::SetUseTimeStamp() {
    m_UseTimeStamp = Time::realTime();
}

bool AssetBundleRef::IsUseTimeGreaterThan(float seconds) const {
    return Time::realTime() - m_UseTimeStamp > seconds;
}

}  // namespace client
