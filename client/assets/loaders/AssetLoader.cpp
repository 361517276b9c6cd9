/*
 * Turns a bundle name and an asset name into a loaded asset, using coroutines that run on one
 * component created on demand. A coroutine awaits the bundle, swaps its record for the one that
 * the asset cache returns, loads the asset and passes both to an untyped callback, which the
 * header's templates cast back. Templates can also pass through a queue that spreads their
 * callbacks over frames. References go to ReleaseLater after the callback, which gives the
 * receiver time to take its own hold. Copying from a package runs synchronously instead and needs
 * a bundle that is already there.
 */
#include "client/assets/loaders/AssetLoader.h"

#include "client/assets/bundles/AssetBundleCacheManager.h"
#include "client/assets/bundles/AssetCacheManager.h"
#include "client/assets/bundles/IPerformanceSetting.h"
#include "client/assets/loaders/CloneUtility.h"
#include "client/common/AssetUtils.h"
#include "client/frame/Looper.h"
#include "client/frame/log/GameLogger.h"
#include "engine/ui/Sprite.h"

namespace client {

AssetLoader& AssetLoader::GetInstance() {
    if (!m_Instance) {
        SceneObject& owner =
            SceneObject::Create("AssetLoader(AssetbundleMode)", &ManagerRoot::GetOrCreate().transform());
        AssetLoader& loader = owner.AddComponent<AssetLoader>();
        loader.poolRequests_ = &owner.AddComponent<AssetPoolLoadRequestProcessor>();
        loader.instantiations_ = &owner.AddComponent<AssetGameObjectInstantiateProcessor>();
        // Stored last, so that the static functions never find a loader whose two queues aren't
        // set.
        m_Instance = &loader;
    }
    return *m_Instance;
}

void AssetLoader::Load(const std::string& bundle, const std::string& asset, const std::type_info& type,
                       AssetLoadOptions options, AnyCallback callback) {
    // An empty name stands for the bundle's first asset, but not for its first picture.
    if (bundle.empty() || (asset.empty() && type == typeid(Sprite))) return;
    AssetLoader& loader = GetInstance();
    // The coroutine takes its strings by value, since the caller's may be gone when it resumes.
    // The type can go as a pointer, because type_info objects live until the program ends.
    loader.StartSequence(loader.LoadAsset_Impl(bundle, asset, &type, options, std::move(callback)));
}

void AssetLoader::LoadAll(const std::string& bundle, const std::type_info& type, AnyListCallback callback) {
    if (bundle.empty()) return;
    AssetLoader& loader = GetInstance();
    loader.StartSequence(loader.LoadAssetList_Impl(bundle, &type, std::move(callback)));
}

void AssetLoader::LoadAssetAsGameObject(const std::string& bundle, const std::string& asset,
                                        Callback<Template> callback, AssetLoadOptions options) {
    // Only a negative limit bypasses the queue: -1 calls back directly from the load, while 0 or 5
    // goes through the queue.
    if (AssetBundleSystemLocator::performanceSetting->gameObjectInstantiateMaxCount() < 0)
        return LoadAsset<Template>(bundle, asset, std::move(callback), options);
    LoadAsset<Template>(
        bundle, asset,
        [callback = std::move(callback)](Template* loaded, const AssetRefPtr& ref) {
            // The queued entry holds the template and its bundle, since the load drops its own
            // references before the entry's turn may come. Failed loads are queued too, with
            // nulls.
            GetInstance().instantiations_->Add([callback, loaded = Strong(loaded), ref] {
                // The captured reference is const here, so a copy is made that can be moved into
                // ReleaseLater.
                AssetRefPtr last = ref;
                callback(loaded.get(), last);
                ReleaseLater(std::move(last));
            });
        },
        options);
}

Sequence AssetLoader::LoadAsset_Impl(std::string bundle, std::string asset, const std::type_info* type,
                                     AssetLoadOptions options, AnyCallback callback) {
    const double start = GameLogger::sLogIO ? Time::realTime() : 0;
    if (GameLogger::sLogIO) LogInfo("LoadAsset Begin {} {} {}", bundle, asset, start);
    AssetBundleLoadRequestPtr request = AssetBundleCacheManager::Instance().LoadAssetBundleAsync(
        bundle, options.priority, options.syncLoad ? LoadFromFileMode::eSync : LoadFromFileMode::eAuto);
    co_await request;
    AssetBundleRefPtr record = request->MainAssetBundle();
    // The request is no longer needed, because the record now stands for the bundle.
    ReleaseLater(std::move(request));
    if (!record) {
        callback(nullptr, nullptr);
        co_return;
    }
    // From here on, the cache's record is used, and it is also the one that the callback receives.
    record = AssetCacheManager::Instance()->CachingAsset(record);

    Strong<Asset> loaded;
    // The synchronous way doesn't suspend between the arrival of the bundle and the callback. The
    // other way awaits a second request and may finish in a later frame.
    if (options.syncLoad) {
        loaded = record->LoadAsset(asset, *type);
    } else {
        AssetUtils::MarkIO();
        std::shared_ptr<AssetRequest> load = record->assetBundle()->LoadAsync(asset, *type, int(options.priority));
        co_await load;
        loaded = load->asset();
    }
    if (loaded && GameLogger::sLogIO)
        LogInfo("LoadAsset End {} {} {} ({})", bundle, asset, Time::realTime(), Time::realTime() - start);
    if (!loaded) LogWarning("unable to load asset {} {}", bundle, asset);
    // If the asset is missing, the bundle is withheld as well, so a receiver can test either
    // argument for failure.
    callback(loaded.get(), loaded ? record : nullptr);
    ReleaseLater(std::move(record));
}

Sequence AssetLoader::LoadAssetList_Impl(std::string bundle, const std::type_info* type, AnyListCallback callback) {
    constexpr eABLoadPriority priority = eABLoadPriority::eHigh;
    AssetBundleLoadRequestPtr request = AssetBundleCacheManager::Instance().LoadAssetBundleAsync(bundle, priority);
    co_await request;
    AssetBundleRefPtr record = request->MainAssetBundle();
    ReleaseLater(std::move(request));
    std::vector<Strong<Asset>> loaded;
    if (record) {
        record = AssetCacheManager::Instance()->CachingAsset(record);
        AssetUtils::MarkIO();
        // Awaiting the requests in turn keeps their order. Assets that failed are left out: if the
        // second of three fails, the list holds the first and the third.
        for (auto& load : record->assetBundle()->LoadAllAsync(*type, int(priority))) {
            co_await load;
            if (load->asset()) loaded.push_back(load->asset());
        }
    }
    // A missing bundle gives an empty list and a null record. A bundle without matching assets
    // also gives an empty list, but with its record, so receivers must test the record to tell
    // them apart.
    callback(loaded, record);
    ReleaseLater(std::move(record));
}

std::string AssetLoader::FindSpriteBundle(const std::string& sprite) {
    // A table that isn't set yet counts like an unknown sprite: the error is logged, and the
    // caller answers with nulls.
    std::string bundle = lookupSprite ? lookupSprite(sprite) : "";
    if (bundle.empty()) LogError("unable to load icon {}", sprite);
    return bundle;
}

SceneObject& AssetLoader::CloneGameObjectFromAssetbundle(const AddressableAssetBundlePackage& package,
                                                         const std::string& asset) {
    // Only asks for the bundle and doesn't start a load, which is why a null record is an error
    // here.
    AssetBundleRefPtr record = AssetBundleCacheManager::Instance().GetAssetBundle(package.assetbundleName);
    if (!record)
        throw FileNotFound(fmt::format("[AddressableAssetBundlePackage] unable to load assetbundle {} {}",
                                       package.assetbundleName, asset));
    Template* original = record->LoadAsset<Template>(asset);
    if (!original)
        throw FileNotFound(
            fmt::format("[AddressableAssetBundlePackage] unable to load asset {} {}", package.assetbundleName, asset));
    return CloneUtility::CloneGameObject(original->root(), record);
}

}  // namespace client
