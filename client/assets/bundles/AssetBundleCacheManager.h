// The table of loaded bundles. Loads bundles together with their dependencies.
//
//     auto request = AssetBundleCacheManager::Instance().LoadAssetBundleAsync("ui/login.ab", eABLoadPriority::eHigh);
//     co_await request;
//     if (request->error().empty()) Use(request->MainAssetBundle());      // keep the pointer to keep the bundle loaded
//
// Callers that request the same bundle at the same time share one request. A bundle stays loaded as long as somebody
// holds its AssetBundleRef.
#pragma once

#include "client/assets/bundles/AssetBundleWWWLoader.h"
#include "engine/content/Manifest.h"

namespace client {

class AssetBundleLoadRequest final : public RefObject {
public:
    bool isDone() const { return m_IsDone; }
    const std::string& error() const { return m_Error; }
    // Returns the requested bundle. Null until the request is done, and after an error.
    const AssetBundleRefPtr& MainAssetBundle() const { return m_MainAssetBundle; }

private:
    friend class AssetBundleCacheManager;
    void OnAssetBundleLoaded(const std::string& name, const AssetBundleRefPtr& record, const std::string& error);
    void MarkDone(std::string error);
    void DeleteSelf() override { delete this; }

    std::string m_AssetName, m_Error;
    AssetBundleRefPtr m_MainAssetBundle;
    std::vector<AssetBundleRefPtr> m_loadedDependencyAB;
    size_t m_AssetBundleToLoadCount = 0;
    bool m_IsDone = false;
};
using AssetBundleLoadRequestPtr = CountedPtr<AssetBundleLoadRequest>;

class AssetBundleCacheManager : public Component {
public:
    static inline bool logDownload = false;

    // Creates the manager. The load queue (AssetBundleWWWLoader) must exist.
    static Sequence Initialize();
    // Loads the manifest that the configuration names. Throws FileNotFound if there is none.
    static Sequence StartLoading();
    static AssetBundleCacheManager& Instance() { return *s_Instance; }
    static bool hasInstance() { return bool(s_Instance); }
    static bool ready() { return hasInstance() && s_Instance->m_Ready; }

    AssetBundleLoadRequestPtr LoadAssetBundleAsync(const std::string& name, eABLoadPriority priority,
                                                   LoadFromFileMode mode = LoadFromFileMode::eAuto);
    // Returns the record of a loaded bundle, or null if it isn't loaded.
    AssetBundleRefPtr GetAssetBundle(const std::string& name) const;
    const std::unordered_map<std::string, AssetBundleRef*>& loadedAssetBundles() const { return m_LoadedAssetBundles; }

    std::vector<std::string> GetAllAssetBundlesNames() const;
    // Returns whether the content has a bundle of this name, loaded or not.
    bool HasAssetBundle(const std::string& name) const {
        return m_AssetBundleManifest && m_AssetBundleManifest->bundles.contains(name);
    }
    // Returns the names of all direct and indirect dependencies.
    const std::vector<std::string>& GetDependencies(const std::string& name);
    void SetDependencies(const std::string& name, std::vector<std::string> needed) {
        m_Dependencies[name] = std::move(needed);
    }
    void LoadAssetBundleManifest(Bundle* bundle);

    // Registers a function that is called at the shutdown. It must release all bundles that its owner holds.
    void Register(Delegate<void()> releaseAssetBundleReference) {
        m_AssetBundleRefHolderList.Add(std::move(releaseAssetBundleReference));
    }
    static void ClearCache();
    static void ShowWWWDownloadNotify(const std::string& text);

    void Awake() override;
    void OnApplicationQuit() override { ClearAssetBundleRef(); }
    void OnDestroy() override { ClearAssetBundleRef(); }

    BOOST_DESCRIBE_CLASS(AssetBundleCacheManager, (Component), (), (), ())

private:
    friend class AssetBundleWWWLoader;
    friend class AssetBundleLoadRequest;
    Sequence LoadManifest(std::string name);
    void AddToLoaded(AssetBundleRef& record);
    void ClearAssetBundleRef();

    // not owning: the users of a bundle keep its record alive
    std::unordered_map<std::string, AssetBundleRef*> m_LoadedAssetBundles;
    std::unordered_map<std::string, std::vector<std::string>> m_Dependencies;
    std::unordered_map<std::string, AssetBundleLoadRequest*> m_RunningAssetBundleLoadRequest;
    Signal<void()> m_AssetBundleRefHolderList;
    Strong<Manifest> m_AssetBundleManifest;
    bool m_Ready = false;
    static inline Ref<AssetBundleCacheManager> s_Instance;
};

}  // namespace client
