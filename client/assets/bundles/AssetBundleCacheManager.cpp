/*
 * Turns a bundle name into a loaded bundle whose dependencies are attached to it. A request takes
 * what the table already has, queues the rest with AssetBundleWWWLoader and is completed by the
 * callbacks, one per queued bundle. The table and the map of running requests hold plain pointers,
 * so both rely on entries being removed before their objects die. The manager must exist before
 * the manifest is loaded, and the manifest before dependencies can be known. At shutdown the
 * registered holders let go of their bundles first, then the asset cache is cleared.
 */
#include "client/assets/bundles/AssetBundleCacheManager.h"

#include "client/assets/bundles/AssetCacheManager.h"
#include "client/assets/bundles/AssetRefCacheGroup.h"
#include "client/frame/Looper.h"
#include "client/frame/MsgDispatcher.h"
#include "client/frame/base/Utility.h"
#include "client/frame/config/AppDataModel.h"
#include "client/frame/log/GameLogger.h"

namespace client {

// ---- load requests

void AssetBundleLoadRequest::OnAssetBundleLoaded(const std::string& name, const AssetBundleRefPtr& record,
                                                 const std::string& error) {
    if (m_IsDone) return;  // another bundle of this request has failed
    if (!error.empty()) {
        // The first failure ends the whole request, even if the main bundle itself has arrived.
        // Callers then see an error and a null bundle.
        m_MainAssetBundle = nullptr;
        return MarkDone(error);
    }
    --m_AssetBundleToLoadCount;
    // If the main bundle was in the table from the start, m_MainAssetBundle is already set and
    // whatever arrives is a dependency.
    if (!m_MainAssetBundle && name == m_AssetName)
        m_MainAssetBundle = record;
    else
        m_loadedDependencyAB.push_back(record);
    if (m_AssetBundleToLoadCount > 0 || !m_MainAssetBundle) return;
    // Dependencies are attached only once everything has arrived; until then the request itself
    // keeps them loaded. With a main bundle and two dependencies to load, the count goes 3, 2, 1,
    // 0 and the third callback gets here, whatever the order of arrival.
    for (AssetBundleRefPtr& needed : m_loadedDependencyAB) m_MainAssetBundle->AddDependency(std::move(needed));
    m_MainAssetBundle->isDependencyLoadedComplete = true;
    MarkDone("");
}

void AssetBundleLoadRequest::MarkDone(std::string error) {
    m_IsDone = true;
    m_Error = std::move(error);
    // After an error this releases the dependencies that had arrived, so those without another
    // holder are unloaded.
    m_loadedDependencyAB.clear();
    // From now on, further calls find the bundle in the table or start a new request.
    if (AssetBundleCacheManager::hasInstance())
        AssetBundleCacheManager::Instance().m_RunningAssetBundleLoadRequest.erase(m_AssetName);
}

AssetBundleLoadRequestPtr AssetBundleCacheManager::LoadAssetBundleAsync(const std::string& name,
                                                                        eABLoadPriority priority,
                                                                        LoadFromFileMode mode) {
    // A caller that joins a running request gets it as it is: its own priority and mode have no
    // effect.
    if (auto running = m_RunningAssetBundleLoadRequest.find(name); running != m_RunningAssetBundleLoadRequest.end())
        return running->second;

    AssetBundleLoadRequestPtr request(new AssetBundleLoadRequest);
    request->m_AssetName = name;
    request->m_MainAssetBundle = GetAssetBundle(name);
    // Being in the table isn't enough. If A needs B and C, loading A puts B there without
    // attaching C to it. A later request for B finds the flag unset, finds C in the table, and
    // attaches it below without loading anything.
    if (request->m_MainAssetBundle && request->m_MainAssetBundle->isDependencyLoadedComplete) {
        request->m_IsDone = true;
        return request;
    }
    std::vector<std::string> toLoad;
    for (const std::string& needed : GetDependencies(name))
        if (AssetBundleRefPtr record = GetAssetBundle(needed))
            request->m_loadedDependencyAB.push_back(std::move(record));
        else
            toLoad.push_back(needed);
    if (!request->m_MainAssetBundle) toLoad.push_back(name);

    if (toLoad.empty()) {  // all bundles are loaded already, because others depend on them
        for (AssetBundleRefPtr& needed : request->m_loadedDependencyAB)
            request->m_MainAssetBundle->AddDependency(std::move(needed));
        request->m_MainAssetBundle->isDependencyLoadedComplete = true;
        request->MarkDone("");
        return request;
    }
    // The count and the map entry are set before the first LoadWWW, so they are in place whenever
    // a callback comes.
    request->m_AssetBundleToLoadCount = toLoad.size();
    m_RunningAssetBundleLoadRequest[name] = request.get();
    // The callbacks keep the request alive until the load queue has called them.
    for (const std::string& each : toLoad)
        AssetBundleWWWLoader::Instance().LoadWWW(each, priority, mode,
                                                 [request](auto& loaded, auto& record, auto& error) {
                                                     request->OnAssetBundleLoaded(loaded, record, error);
                                                 });
    return request;
}

// ---- the table of loaded bundles

AssetBundleRefPtr AssetBundleCacheManager::GetAssetBundle(const std::string& name) const {
    auto found = m_LoadedAssetBundles.find(name);
    return found == m_LoadedAssetBundles.end() ? nullptr : found->second;
}

void AssetBundleCacheManager::AddToLoaded(AssetBundleRef& record) {
    // If a record of this name is already in the table, it stays and no notification is sent.
    if (m_LoadedAssetBundles.try_emplace(record.name(), &record).second)
        AssetRefCacheGroupManager::OnAssetRefLoaded(record.name(), &record);
}

const std::vector<std::string>& AssetBundleCacheManager::GetDependencies(const std::string& name) {
    auto [found, isNew] = m_Dependencies.try_emplace(name);
    // Without a manifest an empty list is stored, and later calls return it until the entry is
    // replaced or the map is cleared.
    if (isNew && m_AssetBundleManifest) found->second = m_AssetBundleManifest->AllDependencies(name);
    return found->second;
}

std::vector<std::string> AssetBundleCacheManager::GetAllAssetBundlesNames() const {
    return m_AssetBundleManifest ? m_AssetBundleManifest->AllBundles() : std::vector<std::string>();
}

// ---- initialization and shutdown

Sequence AssetBundleCacheManager::Initialize() {
    SceneObject& owner = SceneObject::Create("AssetBundleCache", &ManagerRoot::GetOrCreate().transform());
    owner.AddComponent<AssetBundleCacheManager>();
    co_await NextFrame();
}

void AssetBundleCacheManager::Awake() {
    s_Instance = this;
    sceneObject().AddComponent<AssetCacheManager>();
    AssetBundleRef::OnDeleteSelfCallback = [](AssetBundleRef& record) {
        // The callback is static and can outlive the manager, because users may release their
        // bundles after it is gone.
        if (!hasInstance()) return;
        auto& loaded = s_Instance->m_LoadedAssetBundles;
        // Compares the record as well as the name: a record that never got into the table must not
        // remove another one of the same name.
        if (auto found = loaded.find(record.name()); found != loaded.end() && found->second == &record)
            loaded.erase(found);
    };
}

Sequence AssetBundleCacheManager::StartLoading() {
    return Instance().LoadManifest(
        AppDataModel::AppConfig_GetString("manifest_assetbundle_name", Utility::GetPlatformName()).value_or(""));
}

Sequence AssetBundleCacheManager::LoadManifest(std::string name) {
    MsgDispatcher::SendMessage(GlobalEventType::ASSETBUNDLE_INIT, {3, 3});
    // The manifest comes through the ordinary path. As it isn't there yet, its bundle is loaded
    // with no dependencies.
    const AssetBundleLoadRequestPtr request = LoadAssetBundleAsync(name, eABLoadPriority::eImportant);
    co_await request;
    m_Dependencies.clear();  // bundles may have been cached without dependencies before the manifest was loaded
    LoadAssetBundleManifest(request->MainAssetBundle() ? request->MainAssetBundle()->assetBundle() : nullptr);
}

void AssetBundleCacheManager::LoadAssetBundleManifest(Bundle* bundle) {
    if (!bundle) throw FileNotFound("AssetBundleManifest File Not Found");
    m_AssetBundleManifest = bundle->Load<Manifest>(Manifest::assetName);
    // Closes the bundle but keeps the assets loaded from it, since m_AssetBundleManifest is used
    // from here on.
    bundle->Unload(UnloadAssets::No);
    m_Ready = true;
    LogInfo("Initialize AssetBundleManifest ok");
}

void AssetBundleCacheManager::ClearAssetBundleRef() {
    // Both quitting and destruction lead here, so the registered functions must tolerate being
    // called more than once.
    m_AssetBundleRefHolderList.Fire();
    ClearCache();
}

void AssetBundleCacheManager::ClearCache() {
    if (AssetCacheManager* cache = AssetCacheManager::Instance()) cache->Clear(true);
}

void AssetBundleCacheManager::ShowWWWDownloadNotify(const std::string& text) {
    GameLogger::ShowNotify(fmt::format("<error tag=\"[FDL]\">{}</error>", text), LogType::Warning);
}

}  // namespace client
