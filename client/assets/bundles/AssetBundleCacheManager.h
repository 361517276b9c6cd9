// The table of loaded bundles, and the way to get one with all that it needs.
//
//     auto request = AssetBundleCacheManager::Instance().LoadAssetBundleAsync("ui/login.ab", eABLoadPriority::eHigh);
//     co_await request;
//     if (request->error().empty()) Use(request->MainAssetBundle());        // hold it to keep it
//
// Who asks for a bundle that is on its way shares the request. A bundle stays as long as somebody holds its record.
#pragma once

#include "client/assets/bundles/AssetBundleWWWLoader.h"
#include "engine/content/Manifest.h"

namespace client {

class AssetBundleLoadRequest final : public RefObject {
public:
    bool isDone() const { return m_IsDone; }
    const std::string& error() const { return m_Error; }
    // None before the end and after an error.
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

    // Makes it. The load queue must be there.
    static Sequence Initialize();
    // Opens the manifest that the configuration names. Throws FileNotFound without one.
    static Sequence StartLoading();
    static AssetBundleCacheManager& Instance() { return *s_Instance; }
    static bool hasInstance() { return bool(s_Instance); }
    static bool ready() { return hasInstance() && s_Instance->m_Ready; }

    AssetBundleLoadRequestPtr LoadAssetBundleAsync(const std::string& name, eABLoadPriority priority,
                                                   LoadFromFileMode mode = LoadFromFileMode::eAuto);
    // None when it isn't loaded.
    AssetBundleRefPtr GetAssetBundle(const std::string& name) const;
    const std::unordered_map<std::string, AssetBundleRef*>& loadedAssetBundles() const { return m_LoadedAssetBundles; }

    std::vector<std::string> GetAllAssetBundlesNames() const;
    // Whether the content has such a bundle, loaded or not.
    bool HasAssetBundle(const std::string& name) const {
        return m_AssetBundleManifest && m_AssetBundleManifest->bundles.contains(name);
    }
    // All that it needs, directly or not.
    const std::vector<std::string>& GetDependencies(const std::string& name);
    void SetDependencies(const std::string& name, std::vector<std::string> needed) {
        m_Dependencies[name] = std::move(needed);
    }
    void LoadAssetBundleManifest(Bundle* bundle);

    // Asked to give back all its bundles when everything is taken down.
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

    std::unordered_map<std::string, AssetBundleRef*> m_LoadedAssetBundles;  // those who use them hold them
    std::unordered_map<std::string, std::vector<std::string>> m_Dependencies;
    std::unordered_map<std::string, AssetBundleLoadRequest*> m_RunningAssetBundleLoadRequest;
    Signal<void()> m_AssetBundleRefHolderList;
    Strong<Manifest> m_AssetBundleManifest;
    bool m_Ready = false;
    static inline Ref<AssetBundleCacheManager> s_Instance;
};

}  // namespace client
