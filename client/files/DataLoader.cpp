/*
 * Maps a logical path to a bundle and an asset, and reads the asset's bytes. `ReadData` normalises
 * the path, prefers an injected file and otherwise reads from the open bundles in
 * `m_LoadedAssetbundles`. `Awake` must have run and the bundle must have been loaded before a read
 * from it can succeed.
 */
#include "client/files/DataLoader.h"

#include "client/frame/config/ApplicationDefines.h"
#include "engine/content/Bundle.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/text/Text.h"

namespace client {
namespace {

struct Source {
    std::string_view part;
    const char* bundle;
};
constexpr Source sources[] = {{"base", "base.ab"}, {"config", "config.ab"}, {"data", "data.ab"}, {"lua", "binary.ab"}};

std::string BundleOf(std::string_view part) {
    for (const Source& source : sources)
        if (source.part == part) return source.bundle;
    throw KeyNotFound(fmt::format("unknown bundlename {}", part));
}

}  // namespace

// Converts "Config/RawData/SkillConfig.bytes" to "config.rawdata.skillconfig".
std::string DataLoader::Normalised(const std::string& inputPath) {
    std::string path = ToLower(inputPath);
    // Cut before the slashes become dots; otherwise "config/rawdata/skillconfig" would lose its
    // last part. A path that is already dotted does lose it, which is why `InitInjection` adds a
    // "." to its keys.
    if (size_t dot = path.rfind('.'); dot != path.npos && dot > 0) path.resize(dot);
    std::replace(path.begin(), path.end(), '/', '.');
    return path;
}

Bytes DataLoader::ReadData(const std::string& inputPath) {
    std::string path = Normalised(inputPath);
    size_t dot = path.find('.');
    if (dot == path.npos) throw FileError(fmt::format("\"{}\" names no bundle", inputPath));
    // Runs before the injected files are consulted, so an unknown first part throws even if a
    // loose file has that path.
    std::string bundle = BundleOf(path.substr(0, dot));
    if (const std::string* file = InjectedFile(path)) {
        LogError("data injection -> {}", *file);
        return ReadFile(*file);
    }
    auto& open = Instance().m_LoadedAssetbundles;
    auto found = open.find(bundle);
    // A null entry means that the last attempt to open the bundle failed.
    if (found == open.end() || !found->second)
        throw InvalidOperation(fmt::format("{} is not open, so \"{}\" can't be read from it", bundle, inputPath));
    try {
        return found->second->ReadFile(path.substr(dot + 1), "text");
    } catch (const KeyNotFound&) {
        throw FileNotFound(fmt::format("unable to find asset {} from bundle {}", inputPath, bundle));
    } catch (const FormatError& e) {
        // By the contract of `forgetDamaged`, false means that the downloaded copy isn't in use,
        // so reading again wouldn't help. Otherwise the bundle is reopened and the read repeated.
        if (!Instance().ForgetDownloaded(bundle)) throw;
        LogException(e, "ReadData " + inputPath);
        Instance().LoadAssetBundleFromFile(bundle);
        return ReadData(inputPath);
    }
}

void DataLoader::LoadBaseBundle() {
    if (!ApplicationDefines::debugOption->loadDataFromLocalFilePath()) LoadAssetBundleFromFile("base.ab");
}

void DataLoader::LoadBinaryBundle() {
    if (!ApplicationDefines::debugOption->loadDataFromLocalFilePath()) LoadAssetBundleFromFile("binary.ab");
}

void DataLoader::LoadConfigBundle() {
    // Unlike the base and binary bundles, these two are opened even when the debug option selects
    // local files.
    LoadAssetBundleFromFile("config.ab");
    LoadAssetBundleFromFile("data.ab");
}

void DataLoader::ReloadBundles() {
    LoadBaseBundle();
    LoadBinaryBundle();
    LoadConfigBundle();
}

void DataLoader::Awake() {
    sInstance = this;
    InitInjection();
}

void DataLoader::OnDestroy() {
    for (auto& [name, bundle] : m_LoadedAssetbundles)
        if (bundle) bundle->Unload(UnloadAssets::Yes);
    m_LoadedAssetbundles.clear();
}

}  // namespace client
