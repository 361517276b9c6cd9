// Commands about downloads, bundles and files. File names can't lead out of their folder, and links aren't followed.
#include "client/assets/bundles/AssetBundleCacheManager.h"
#include "client/assets/loaders/AssetLoader.h"
#include "client/assets/loaders/CloneUtility.h"
#include "client/assets/patch/UpdateManager.h"
#include "client/assets/patch/WWWLoader.h"
#include "client/debug/console/DebugFiles.h"
#include "client/debug/console/Receivers.h"
#include "client/frame/config/AppDataModel.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"
#include "engine/text/Text.h"
#include "engine/web/WebRequest.h"

namespace client {
namespace {

using Console = BriskDebugTCP;
using Args = DebugArguments;

void LogWaiting(Console&, const Args&) {
    LogInfo("FDL.waiting begin");
    if (WWWLoader::hasInstance()) {
        const auto list = WWWLoader::Instance()->waiting();
        for (size_t i = 0; i < list.size(); ++i)
            LogInfo("FDL.waiting assetBundleName={} priority={} group={} {}/{}", list[i].info->filePath,
                    list[i].priority, list[i].info->group, i, list.size());
    }
    LogInfo("FDL.waiting end");
}

void LogRunning(Console&, const Args&) {
    LogInfo("FDL.running begin");
    if (WWWLoader::hasInstance()) {
        const auto list = WWWLoader::Instance()->running();
        for (size_t i = 0; i < list.size(); ++i)
            LogInfo("FDL.running downloadURL={} priority={} group={} {}/{}", WithoutQuery(list[i].info->downloadURL()),
                    list[i].priority, list[i].info->group, i, list.size());
    }
    LogInfo("FDL.running end");
}

void LogLoaded(Console&, const Args&) {
    LogInfo("FDL.loaded begin");
    if (AssetBundleCacheManager::hasInstance()) {
        const auto& bundles = AssetBundleCacheManager::Instance().loadedAssetBundles();
        int i = 0;
        for (const auto& [name, record] : bundles) LogInfo("FDL.loaded {} {}/{}", name, ++i, bundles.size());
    }
    LogInfo("FDL.loaded end");
}

void LogDependencies(Console&, const Args& args) {
    const std::string& bundle = args.Text(1);
    LogInfo("FDL.getDependencies begin");
    if (AssetBundleCacheManager::hasInstance()) {
        const auto& needed = AssetBundleCacheManager::Instance().GetDependencies(bundle);
        for (size_t i = 0; i < needed.size(); ++i) LogInfo("FDL.getDependencies {} {}/{}", needed[i], i, needed.size());
    }
    LogInfo("FDL.getDependencies end");
}

// Resets the records of installed versions, also those in memory. Otherwise they would be written back at the next
// change, and the next start would rely on files that no longer exist.
void ForgetVersions() {
    if (UpdateManager::hasInstance()) UpdateManager::Instance()->CreateLocalVersionFile();
    AppDataModel::CreateVersionJson();
    fs::remove(UpdateManager::AbsoluteLocalABInfoFile());
    fs::remove(CacheFile(AppDataModel::version_json.c_str()));
}

template <class Iterator>
void DeleteFiles() {
    std::vector<fs::path> files;
    for (const fs::directory_entry& entry : Iterator(GamePath::writablePath))
        if (entry.is_symlink() || !entry.is_directory()) files.push_back(entry.path());
    for (const fs::path& file : files) fs::remove(file);
    ForgetVersions();
}

void DeleteFolder(Console&, const Args& args) {
    args.Has(1) ? DeleteFiles<fs::recursive_directory_iterator>() : DeleteFiles<fs::directory_iterator>();
}

void Reinstall(Console&, const Args& args) {
    const std::string key = args.Text(1), value = args.Text(2);
    DeleteFiles<fs::directory_iterator>();
    const std::string file = JoinPath(GamePath::writablePath, AppDataModel::AppConfig_FILENAME);
    PropertiesReader config = PropertiesReader::LoadFormFile(file);
    config.SetString(key, value);
    config.Write(file);
}

void RevertVersions(Console&, const Args& args) {
    if (args.Has(1)) return ForgetVersions();
    if (UpdateManager::hasInstance()) UpdateManager::Instance()->RevertLocalVersionFile(0);
    AppDataModel::CreateVersionJson();
    fs::remove(CacheFile(AppDataModel::version_json.c_str()));
}

bool IsBelowCache(const fs::path& file) {
    const fs::path folder = fs::weakly_canonical(GamePath::cachePath);
    const fs::path inside = fs::weakly_canonical(file.parent_path()).lexically_relative(folder);
    return !inside.empty() && *inside.begin() != "..";
}

void ClearPushedFiles(Console& console, const Args&) {
    const fs::path list = CacheFile(syncFileList);
    if (!fs::exists(list)) return;
    for (const std::string& line : Split(ReadTextFile(list), '\n')) {
        if (line.empty() || !IsBelowCache(line) || !fs::remove(line)) continue;
        console.Echo("clearSyncFiles delete file : " + line);
    }
    fs::remove(list);
}

// Logs missing materials and shaders of `copy`, an instance of the bundle's main object.
void CheckMaterials(const std::string& bundle, const SceneObject& copy) {
    for (const Renderer* renderer : copy.GetComponentsInChildren<Renderer>()) {
        const auto& materials = renderer->sharedMaterials();
        for (size_t slot = 0; slot < materials.size(); ++slot) {
            const std::string place = fmt::format("assetbundleName : {} renderer : ({}){} materialIndex : {}", bundle,
                                                  renderer->type().shortName, renderer->name(), slot);
            if (!materials[slot])
                LogError("{} material is null", place);
            else if (!materials[slot]->shader())
                LogError("{} shader is null", place), LogError("{} shader is missing", place);
        }
    }
}

void VerifyObject(Console&, const Args& args) {
    const std::string bundle = args.Text(1);
    AssetLoader::LoadAssetAsGameObject(bundle, "", {[bundle](Template* loaded, const AssetRefPtr& ref) {
                                           if (!loaded) return;
                                           CheckMaterials(bundle, CloneUtility::CloneGameObject(loaded->root(), ref));
                                       }},
                                       {.priority = eABLoadPriority::eBelowNormal});
}

}  // namespace

BriskDebugFileSystemCommandReceiver::BriskDebugFileSystemCommandReceiver()
    : CommandReceiver({
          {"FDL.waiting", LogWaiting},
          {"FDL.loaded", LogLoaded},
          {"FDL.downloading", LogRunning},
          {"FDL.getDependencies", LogDependencies},
          {"file.write",
           [](Console&, const Args& args) {
               WriteAtomically(WritableFile(args.Text(1)), std::string_view(args.Text(2)));
           }},
          {"file.del", [](Console&, const Args& args) { fs::remove(WritableFile(args.Text(1))); }},
          {"file.deldir", DeleteFolder},
          {"reinstall", Reinstall},
          {"ver.revert", RevertVersions},
          {"clearSyncFiles", ClearPushedFiles},
          {"file.vertify.gameObject", VerifyObject},
      }) {}

}  // namespace client
