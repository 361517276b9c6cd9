// The script functions of ResourceHelper for web requests, templates, tables and archives.
#include "client/assets/bundles/AssetBundleCacheManager.h"
#include "client/assets/bundles/AssetCacheManager.h"
#include "client/assets/bundles/AssetbundleProperty.h"
#include "client/assets/loaders/AssetPoolLoader.h"
#include "client/assets/loaders/CloneUtility.h"
#include "client/assets/patch/WWWRequest.h"
#include "client/files/DecompressManager.h"
#include "client/files/RawDataDictionary.h"
#include "client/frame/contracts/ILoadingScreen.h"
#include "client/gui/controls/UIApplicationStartup.h"
#include "client/net/NetworkHelper.h"
#include "client/script/LuaFunctionTable.h"
#include "client/script_api/ResourceHelper.h"
#include "engine/core/Log.h"
#include "engine/device/Device.h"
#include "engine/platform/DeviceInfo.h"

namespace client {
namespace {

using Texts = ResourceHelper::Texts;

// Converts a list of alternating names and values into form fields.
WWWRequest::Fields Pairs(const Texts& list) {
    if (list.size() % 2) throw BadArgument("names and values have to come in pairs");
    WWWRequest::Fields fields;
    for (size_t i = 0; i < list.size(); i += 2) {
        if (std::any_of(fields.begin(), fields.end(), [&](auto& each) { return each.first == list[i]; }))
            throw DuplicateKey(fmt::format("the field \"{}\" comes twice", list[i]));
        fields.emplace_back(list[i], list[i + 1]);
    }
    return fields;
}

// Returns a callback that passes the script the reply and nil, or nil and the error.
WWWRequest::TextCallback ForScript(const ResourceHelper::Reply& callback) {
    return [callback](const std::string& text, const std::string& error) {
        error.empty() ? callback(text, std::nullopt) : callback(std::nullopt, error);
    };
}

WWWRequest& Requests() {
    if (WWWRequest* requests = WWWRequest::Instance()) return *requests;
    throw InvalidOperation("web requests aren't there yet");
}

struct PrefabCache {
    Strong<Template> prefab;
    AssetRefPtr assetRef;
};
std::map<std::string, PrefabCache>& prefabs() {
    static auto* prefabs = new std::map<std::string, PrefabCache>;
    return *prefabs;
}

class CompressTask : public IDecompressTask {
public:
    std::string zipFileName, destFoldName;
    std::optional<std::string> fileCRC;
    bool isZip = true;
    std::shared_ptr<const Bytes> zipfileContent;
    ResourceHelper::OnCode finishCallback;

    std::string getZipFileName() override { return zipfileContent ? "" : zipFileName; }
    std::string getDestFoldName() override { return destFoldName; }
    std::optional<std::string> getFileCRC() override { return fileCRC; }
    bool IsZip() override { return isZip; }
    std::shared_ptr<const Bytes> getMemoryStream() override { return zipfileContent; }
    void OnFinishDecompress(CommonStateCode eCode) override { std::exchange(finishCallback, nullptr)(int(eCode)); }
};

void Start(CompressTask task) {
    DecompressManager::Instance().SendTask(std::make_shared<CompressTask>(std::move(task)));
}

CompressTask Task(const std::string& zip, const std::string& folder, const ResourceHelper::Text& crc,
                  const ResourceHelper::OnCode& callback) {
    CompressTask task;
    task.zipFileName = zip;
    task.destFoldName = folder;
    task.fileCRC = crc;
    task.finishCallback = callback;
    return task;
}

constexpr AssetLoadOptions Options(bool sync) {
    return {eABLoadPriority::eBelowNormal, sync};
}

}  // namespace

// ---- web requests

int ResourceHelper::HttpGetRequest(const std::string& url, const Reply& callback) {
    if (url.empty()) return callback("", "HttpGetRequest : input <URL> is empty"), 0;
    return Requests().HttpGetRequest(url, ForScript(callback));
}
void ResourceHelper::WWWGet(const std::string& url, const Reply& callback) {
    if (url.empty()) return callback("", "WWWGet : input <URL> is empty");
    Requests().WWWGet(url, [callback](const std::string& text, const std::string& error) {
        callback(text, error.empty() ? std::nullopt : std::optional(error));
    });
}
int ResourceHelper::HttpPostRequest(const std::string& url, const Texts& args, const Reply& callback) {
    return Requests().HttpPostRequest(url, Pairs(args), ForScript(callback));
}
int ResourceHelper::HttpPostJsonRequest(const std::string& url, const Texts& args, const Texts& header,
                                        const Reply& callback) {
    return Requests().HttpPostJsonRequest(url, Pairs(args), Pairs(header), ForScript(callback));
}
int ResourceHelper::HttpPostJsonRequest2(const std::string& url, const std::string& postData, const Texts& header,
                                         const Reply& callback) {
    return Requests().HttpPostJsonRequest(url, postData, Pairs(header), ForScript(callback));
}
void ResourceHelper::HttpPostBI(const std::string& url, const Texts& args) {
    if (WWWRequest_BISystem* system = WWWRequest_BISystem::Instance()) system->HttpPostRequest(url, Pairs(args));
}
void ResourceHelper::CancelHttpRequest(int id) {
    Requests().CancelHttpRequest(id);
}
void ResourceHelper::CancelAllHttpRequest() {
    Requests().CancelAllHttpRequest();
}
void ResourceHelper::Ping(const std::string& address, float tick, float timeout,
                          const Delegate<void(const std::string&, const std::string&, float)>& callback) {
    NetworkHelper::Ping(address, tick, timeout, callback);
}
int ResourceHelper::GetNetworkReachability() {
    return int(DeviceInfo::reachability);
}

// ---- templates

void ResourceHelper::LoadAssetAsGameObject(const std::string& assetBundleName, const std::string& assetName,
                                           const std::string& key, const OnTemplate& callback, bool syncAsset) {
    AssetLoader::LoadAssetAsGameObject(
        assetBundleName, assetName,
        [=](Template* loaded, const AssetRefPtr& bundle) { callback(key, CloneUtility::WithBundle(loaded, bundle)); },
        Options(syncAsset));
}
void ResourceHelper::LoadAssetAsGameObjectInstantiate(const std::string& assetBundleName, const std::string& assetName,
                                                      const std::string& key, const OnObject& callback,
                                                      bool syncAsset) {
    AssetLoader::LoadAssetAsGameObject(
        assetBundleName, assetName,
        [=](Template* loaded, const AssetRefPtr& bundle) {
            callback(key, loaded ? &CloneUtility::CloneGameObject(loaded->root(), bundle) : nullptr);
        },
        Options(syncAsset));
}

bool ResourceHelper::LoadPrefab(const std::string& assetBundleName, const Delegate<void(const std::string&)>& callback,
                                bool syncAsset) {
    if (prefabs().contains(assetBundleName)) return callback(assetBundleName), true;
    AssetLoader::LoadAssetAsGameObject(
        assetBundleName, "",
        [=](Template* loaded, const AssetRefPtr& bundle) {
            if (loaded)
                // If the template was loaded twice, the first entry is kept.
                prefabs().try_emplace(assetBundleName, PrefabCache{loaded, bundle});
            callback(assetBundleName);
        },
        Options(syncAsset));
    return false;
}

static Placing Under(Transform* parent, bool inWorldSpace) {
    return {.parent = parent, .keep = inWorldSpace ? Placement::World : Placement::Local};
}

SceneObject* ResourceHelper::CloneGameObject(const std::string& assetBundleName, Transform* parent, const std::string&,
                                             bool instantiateInWorldSpace) {
    auto cached = prefabs().find(assetBundleName);
    if (cached == prefabs().end() || !cached->second.prefab) return nullptr;
    return &CloneUtility::CloneGameObject(cached->second.prefab->root(), cached->second.assetRef,
                                          Under(parent, instantiateInWorldSpace));
}
SceneObject* ResourceHelper::CloneGameObject(const SceneObject& gameObject, Transform* parent,
                                             const std::string& abName, bool instantiateInWorldSpace) {
    return &CloneUtility::CloneGameObject(gameObject, AssetCacheManager::CachedBundle(abName),
                                          Under(parent, instantiateInWorldSpace));
}

void ResourceHelper::UnloadPrefab(const std::string& assetBundleName) {
    prefabs().erase(assetBundleName);
}
int ResourceHelper::UnloadAllPrefab(int refCount) {
    // First collects the names of all unused templates, because releasing one may change the reference counts of
    // others.
    std::vector<std::string> unused;
    for (auto& [name, cached] : prefabs())
        if (refCount == 0 || !cached.assetRef || cached.assetRef->ReferencedCount() <= refCount) unused.push_back(name);
    for (const std::string& name : unused) UnloadPrefab(name);
    return int(prefabs().size());
}

void ResourceHelper::UpdateScript_LoadGameObjectFromBundle(const std::string& assetBundleName,
                                                           const std::string& assetName,
                                                           const Delegate<void(Template*)>& callback, bool,
                                                           bool syncAsset) {
    AssetLoader::LoadAssetAsGameObject(
        assetBundleName, assetName,
        [=](Template* loaded, const AssetRefPtr& bundle) {
            if (bundle) bundle->MarkUnloadFalse();
            callback(loaded);
        },
        Options(syncAsset));
}

// ---- windows of the update screen

IUIWindow* ResourceHelper::UpdateScript_CreateWindow(const Template& gameObject, int canvasIndex,
                                                     const std::string& abname) {
    return IUIManager::current->CreateWindow(gameObject, canvasIndex, AssetCacheManager::CachedBundle(abname));
}

void ResourceHelper::UpdateScript_ShowWindow(const std::string& assetBundleName, const std::string& assetName,
                                             int canvasIndex, const ScriptTable& table,
                                             const Delegate<void(const std::string&, IUIWindow*)>& callback) {
    AssetLoader::LoadAssetAsGameObject(
        assetBundleName, assetName,
        [=](Template* loaded, const AssetRefPtr& bundle) {
            IUIWindow* window = loaded ? IUIManager::current->CreateWindow(*loaded, canvasIndex, bundle) : nullptr;
            if (window) window->SetAssetRef(bundle);
            if (window && table) window->SetScriptObject(std::make_shared<LuaStringMethodTable>(table));
            callback(bundle ? bundle->name() : assetBundleName, window);
        },
        Options(true));
}

void ResourceHelper::UpdateScript_BindUILoading(const IUIWindow& window) {
    if (ILoadingScreen* screen = ILoadingScreen::Current()) screen->BindUILoading(window);
}
void ResourceHelper::UpdateScript_CloseUILoading() {
    if (UIApplicationStartup* loading = UIApplicationStartup::Instance()) loading->CloseUI();
}

// ---- pools and bundles

void ResourceHelper::AssetPoolLoader_Preload(const std::string& poolName, const std::string& assetBundle,
                                             const std::string& assetName) {
    AssetPoolLoader::Preload(poolName, assetBundle, assetName);
}
void ResourceHelper::AssetPoolLoader_SetCache(const std::string& poolName, const std::string& assetbundleName,
                                              const std::string& assetName, bool flag) {
    AssetPoolLoader::SetCache(poolName, "<Lua>", assetbundleName, assetName, flag);
}
void ResourceHelper::AssetPoolLoader_ClearCache(const std::string& poolName) {
    poolName.empty() ? AssetPoolLoader::ClearAllCache() : AssetPoolLoader::ClearCache(poolName);
}
void ResourceHelper::AssetBundleCacheManager_SetDependencies(const std::string& name, const Texts& dep) {
    AssetBundleCacheManager::Instance().SetDependencies(name, dep);
}
void ResourceHelper::AssetbundleProperty_MarkAssetBundleStatic(const std::string& name) {
    AssetbundleProperty::MarkAssetBundleStatic(name);
}

// ---- tables, archives, device

void ResourceHelper::ReloadRawData(const std::string& key) {
    RawDataConfig::s_RawDataDictAll().At(key)->Reload();
}
void ResourceHelper::ReloadAllRawData() {
    std::exception_ptr failure;  // rethrown once all other tables have been reloaded
    for (auto& [url, table] : RawDataConfig::s_RawDataDictAll()) {
        try {
            table->Reload();
        } catch (...) {
            if (!failure) failure = std::current_exception();
        }
    }
    if (failure) std::rethrow_exception(failure);
}

void ResourceHelper::Unzip(const std::string& zipFileName, const std::string& destFoldName, const Text& fileCRC,
                           const OnCode& callback) {
    Start(Task(zipFileName, destFoldName, fileCRC, callback));
}
void ResourceHelper::Unzip(const std::string& zipFileName, const std::string& zipfileContent,
                           const std::string& destFoldName, const Text& fileCRC, const OnCode& callback) {
    CompressTask task = Task(zipFileName, destFoldName, fileCRC, callback);
    ByteView content = AsBytes(zipfileContent);
    task.zipfileContent = std::make_shared<const Bytes>(content.begin(), content.end());
    Start(std::move(task));
}
void ResourceHelper::FileCRC(const std::string& zipFileName, const std::string& destFoldName, const Text& fileCRC,
                             const OnCode& callback) {
    CompressTask task = Task(zipFileName, destFoldName, fileCRC, callback);
    task.isZip = false;
    Start(std::move(task));
}

ResourceHelper::Text ResourceHelper::GetSystemInfo(const std::string& key) {
    LogWarning("ResourceHelper.GetSystemInfo");
    static const std::map<std::string, std::string (*)()> values{
        {"deviceUniqueIdentifier", [] { return DeviceInfo::uniqueIdentifier; }},
        {"deviceName", [] { return DeviceInfo::name; }},
        {"deviceModel", [] { return DeviceInfo::model; }},
        {"operatingSystem", [] { return DeviceInfo::operatingSystem; }},
        {"graphicsDeviceName", [] { return DeviceInfo::graphicsDeviceName; }},
        {"processorFrequency", [] { return std::to_string(DeviceInfo::processorFrequency); }},
        {"systemMemorySize", [] { return std::to_string(DeviceInfo::systemMemorySize); }},
        {"batteryLevel", [] { return fmt::format("{}", DeviceInfo::batteryLevel); }},
        {"batteryStatus", [] { return TypeOf<BatteryStatus>().EnumName(int64_t(DeviceInfo::batteryStatus)); }}};
    auto value = values.find(key);
    return value == values.end() ? std::nullopt : Text(value->second());
}

bool ResourceHelper::GetSystemInfo_SupportsTextureFormat(const std::string& key) {
    std::optional<int64_t> format = TypeOf<PixelFormat>().EnumValue(key);
    if (!format) throw BadArgument(fmt::format("\"{}\" is no texture format", key));
    return Device::current() && Device::current()->Supports(PixelFormat(*format), false);
}

}  // namespace client
