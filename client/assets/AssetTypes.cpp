/*
 * Connects the asset system to the rest of the client when RegisterAssetTypes is called. It gives
 * DataLoader two functions that ask the UpdateManager about bundles, offers classes to the
 * scripts, ties static switches to option keys and registers the component and data types under
 * their names. The DataLoader functions look up the UpdateManager at each call, so they can be set
 * before it exists.
 */
#include "client/assets/AssetTypes.h"

#include "client/assets/bundles/AssetBundleCacheManager.h"
#include "client/assets/bundles/AssetBundleNameLOD.h"
#include "client/assets/bundles/AssetCacheManager.h"
#include "client/assets/bundles/AssetbundleProperty.h"
#include "client/assets/bundles/LoadErrorText.h"
#include "client/assets/bundles/ReleaseAssetController.h"
#include "client/assets/bundles/TimebasedAssetUsageManager.h"
#include "client/assets/loaders/ActionDataSourceLoader.h"
#include "client/assets/loaders/AssetLoader.h"
#include "client/assets/loaders/AssetPoolLoader.h"
#include "client/assets/loaders/AssetRefLoader.h"
#include "client/assets/loaders/PreloadLoader.h"
#include "client/assets/loaders/SpriteAtlasManifest.h"
#include "client/assets/patch/FileIORequestManager.h"
#include "client/assets/patch/KilnWebRequestFileDownloader.h"
#include "client/assets/patch/UpdateCacheManager.h"
#include "client/assets/patch/UpdateDefines.h"
#include "client/assets/patch/UpdateManager.h"
#include "client/assets/patch/WWWLoader.h"
#include "client/assets/patch/WWWRequest.h"
#include "client/assets/pools/ContainerObjectPoolManager.h"
#include "client/assets/pools/PoolManager.h"
#include "client/assets/pools/PooledAsset.h"
#include "client/assets/pools/RendererGroup.h"
#include "client/assets/pools/TransformPool.h"
#include "client/files/DataLoader.h"
#include "client/frame/MemoryManagerBriskBehaviour.h"
#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/AppDataModel_Option.h"
#include "engine/content/Assets.h"
#include "engine/lua/ScriptOffers.h"

namespace client {
namespace {

// Ties each option key to the static variable that it controls. The keys are plain text that the
// compiler can't check against the configuration, so renaming a variable here must leave its key
// as it is.
void OfferSwitches() {
    using Option = AppDataModel_Option;
    using Group = WWWAssetCallbackGroup;
    Option::Offer("option.WFDL.canRequestAbort", WWWLoader::canKilnWebRequestAbort);
    // The class in a key need not be the class that holds the variable: the previous WFDL key
    // belongs to WWWLoader, this one to AssetBundleWWWLoader.
    Option::Offer("option.WFDL.maxRetryCount", AssetBundleWWWLoader::maxRetryCount);
    Option::Offer("option.UpdateDefines.enableLogKilnWebRequestError", UpdateDefines::enableLogKilnWebRequestError);
    Option::Offer("option.UpdateSystem.KilnWebRequestFileDownloader.supportCRC",
                  KilnWebRequestFileDownloader::supportCRC);
    // The prefix ends with a dot, so adding "constResumeMinSize" gives
    // "option.UpdateSystem.ToFileDownloadHandler.constResumeMinSize".
    const std::string handler = "option.UpdateSystem.ToFileDownloadHandler.";
    Option::Offer(handler + "constResumeMinSize", ToFileDownloadHandler::constResumeMinSize);
    // The key names the download handler, but the switch is kept in WWWLoader.
    Option::Offer(handler + "supportDownloadResume", WWWLoader::supportDownloadResume);
    // The budget is a variable of the engine's Assets, although its key names AssetBundleRef.
    Option::OfferLive("option.AssetBundleSystem.AssetBundleRef.assetBundleLoadMemoryBudgetKB",
                      Assets::loadMemoryBudgetKB);
    Option::Offer("option.AssetBundleSystem.FileIORecord.createFileIORecord", FileIORecord::createFileIORecord);
    Option::Offer("option.AssetBundleSystem.Loader.AssetBundleWWWLoader.enableManualErrorLoadHandling",
                  AssetBundleWWWLoader::enableManualErrorLoadHandling);
    Option::Offer("option.RendererGroup.safeMode", RendererGroup::safeMode);
    // The keys of this group end in the exact name of the variable, including the spelling
    // "Assebundle".
    const std::string group = "option.AssetBundleSystem.WWWAssetCallbackGroup.";
    Option::Offer(group + "logAssebundleLoadError", Group::logAssebundleLoadError);
    Option::Offer(group + "downloadRetryDelay", Group::downloadRetryDelay);
    Option::Offer(group + "downloadRetryMax", Group::downloadRetryMax);
    Option::Offer(group + "removeLocalFileRecordWhenLoadError", Group::removeLocalFileRecordWhenLoadError);
    Option::Offer(group + "loadErrorWait", Group::loadErrorWait);
    Option::Offer(group + "alwaysLogLoadError", Group::alwaysLogLoadError);
    Option::Offer(group + "forceAssetBundleLoadFromFileSync", Group::forceAssetBundleLoadFromFileSync);
    Option::OfferLive(group + "waitForFixedRandomTimeSlicesCount", Group::waitForFixedRandomTimeSlicesCount);
    Option::OfferLive(group + "waitForFixedRandomTimeSlicesSeconds", Group::waitForFixedRandomTimeSlicesSeconds);
    Option::Offer(group + "waitBeforeLoadAssetBundle", Group::waitBeforeLoadAssetBundle);
}

}  // namespace

// Gives scripts read access to a pooled copy's object, transform and name.
static void BindPooledAsset() {
    // Names the three members as the scripts see them. A script that uses another member of
    // PooledAsset needs a further line here.
    BindClass<PooledAsset>({}, [](script::ClassBinding& asset) {
        script::AddProperty<&PooledAsset::gameObject>(asset, "gameObject");
        script::AddProperty<&PooledAsset::transform>(asset, "transform");
        script::AddProperty<&PooledAsset::name>(asset, "name");
    });
}

// Makes Clear(unused, clearAll) available to scripts: the first argument has no effect, the second releases everything.
static void BindAssetCache() {
    BindClass<AssetCacheManager>({}, [](script::ClassBinding& cache) {
        // The plus sign turns the lambda into a plain function pointer, which is possible because
        // it captures nothing. It therefore reaches the cache through Instance().
        script::AddMember<AssetCacheManager>(
            cache, "Clear", +[](bool, bool clearAll) {
                // Without a manager there is nothing to release, and the call does nothing.
                if (AssetCacheManager* manager = AssetCacheManager::Instance()) manager->Clear(clearAll);
            });
        // Applies to the operation added last, so it has to follow AddMember directly. The single
        // default belongs to the last parameter: Clear(true) means Clear(true, false).
        cache.operations.back().defaults = {Variant(false)};
    });
}

// Tells DataLoader whether the bundle is to be taken from the writable path, where downloads are
// stored. Any other location gives false.
static bool IsDownloadedNewest(const std::string& bundle) {
    UpdateManager* updates = UpdateManager::Instance();
    FileAssetInfo info;
    // Verifies the bundle before asking for its location, so that the answer below takes the
    // result of the check into account.
    if (updates) updates->VerifyNow(bundle);
    // Without an UpdateManager the bundle counts as part of the installed client: the location is
    // eStreamingAsset, info keeps its initial values and the function returns false.
    const eFileLocation where = updates ? updates->GetLocalFile(bundle, info) : eFileLocation::eStreamingAsset;
    LogUpdate("LoadAssetBundleFromFile {} Version {} Where = {}", bundle, info.version, int(where));
    return where == eFileLocation::eWritablePath;
}
// Reports a bundle that can't be read to the UpdateManager as missing and passes on its answer.
// Without a manager nothing is recorded and the result is false.
static bool ForgetDamaged(const std::string& bundle) {
    UpdateManager* updates = UpdateManager::Instance();
    return updates && updates->CountAsMissing(bundle, "it can't be read");
}

// Has to run before bundles are loaded through DataLoader and before the registered types are
// looked up by name.
void RegisterAssetTypes() {
    DataLoader::isDownloadedNewest = IsDownloadedNewest;
    DataLoader::forgetDamaged = ForgetDamaged;
    // Hands over the binding functions themselves; DownloadProgressInfo below is offered by its
    // type instead and needs no such function here.
    OfferToScripts(BindPooledAsset);
    OfferToScripts(BindAssetCache);
    OfferSwitches();
    // The text is the name under which a type is known outside C++. It is independent of the
    // namespace client, and a spelling mistake would show only when the name is looked up.
    Register<AddressableAssetBundlePackage>("AssetBundleSystem.AddressableAssetBundlePackage");
    Register<AssetBundleCacheManager>("AssetBundleSystem.AssetBundleCacheManager");
    Register<AssetBundleReferencePackage>("AssetBundleSystem.AssetBundleReferencePackage");
    // The name has an additional part "Loader", whereas AssetLoader below stands directly under
    // AssetBundleSystem. The folder of a header says nothing about the name.
    Register<AssetBundleWWWLoader>("AssetBundleSystem.Loader.AssetBundleWWWLoader");
    Register<AssetCacheManager>("AssetBundleSystem.AssetCacheManager");
    Register<AssetMultiGameObjectRefLoaderBrisk>("AssetBundleSystem.AssetMultiGameObjectRefLoaderBrisk");
    Register<AssetRefGameObjectLoaderBrisk>("AssetBundleSystem.AssetRefGameObjectLoaderBrisk");
    Register<AssetRefMaterialLoaderBrisk>("AssetBundleSystem.AssetRefMaterialLoaderBrisk");
    Register<LoadGameObjectFromAssetBundle>("AssetBundleSystem.LoadGameObjectFromAssetBundle");
    Register<AssetGameObjectInstantiateProcessor>("AssetBundleSystem.AssetGameObjectInstantiateProcessor");
    Register<AssetLoader>("AssetBundleSystem.AssetLoader");
    Register<AssetPoolLoadRequestProcessor>("AssetBundleSystem.AssetPoolLoadRequestProcessor");
    Register<AssetRefHolderBrisk>("AssetBundleSystem.AssetRefHolderBrisk");
    // Registered without a system in front, like RendererGroupBehaviour below, so a lookup must
    // use the bare name.
    Register<DownloadProgressInfo>("DownloadProgressInfo");
    OfferToScripts<DownloadProgressInfo>();
    Register<FileIORequestManager>("AssetBundleSystem.FileIORequestManager");
    Register<HUD3DPooledAsset>("PoolSystem.HUD3DPooledAsset");
    Register<HUDPooledAsset>("PoolSystem.HUDPooledAsset");
    Register<PooledAsset>("PoolSystem.PooledAsset");
    // Ignored is called on the result of Register and therefore concerns this type alone. The
    // names in it are text too and have to match exactly.
    Register<ContainerObjectPoolManager>("PoolSystem.ContainerObjectPoolManager").Ignored("MaxCullLongWaitOffset");
    Register<PooledAssetOwnerBriskBehaviour>("PoolSystem.PooledAssetOwnerBriskBehaviour");
    Register<PoolManagerTest>("PoolSystem.PoolManagerTest");
    Register<PrefabPoolConfig>("PoolSystem.PrefabPoolConfig").Ignored("cullPrefabDelay");
    Register<RendererGroupBehaviour>("RendererGroupBehaviour");
    Register<RuntimePrefabPoolOptionBehaviour>("PoolSystem.RuntimePrefabPoolOptionBehaviour");
    Register<SpawnPool>("PoolSystem.SpawnPool")
        .Ignored("maxParticleDespawnTime", "cacheRenderers", "debugDespawned", "inActiveGameObjectSpawnPool");
    Register<SpawnPoolInfo>("PoolSystem.SpawnPoolInfo");
    Register<SpriteAtlasManifest>("AssetBundleSystem.SpriteAtlasManifest")
        .Ignored("dependencies", "tagForAssetBundleName");
    // Here the two names differ: the class TransformPool is known as TransformIntKeyPool, and a
    // search for its C++ name would not lead to this entry.
    Register<TransformPool>("PoolSystem.TransformIntKeyPool");
    Register<LowMemoryChecker>("AssetSystem.LowMemoryChecker");
    Register<ReleaseAssetController>("AssetSystem.ReleaseAssetController");
    Register<ReleaseManagerFace>("AssetSystem.ReleaseManagerFace").Ignored("searchCount");
    Register<TimebasedAssetUsageManager>("AssetSystem.TimebasedAssetUsageManager");
    Register<UpdateCacheManager>("UpdateSystem.UpdateCacheManager");
    Register<UpdateManager>("UpdateSystem.UpdateManager");
    Register<WWWLoader>("UpdateSystem.WWWLoader");
    Register<WWWRequest>("UpdateSystem.WWWRequest");
    Register<WWWRequest_BISystem>("UpdateSystem.WWWRequest_BISystem");
}

}  // namespace client
