#include "tools/packing/Packer.h"

#include "client/assets/patch/AssetBundleInfo.h"
#include "client/assets/patch/UpdateDefines.h"
#include "client/files/FileHelper.h"
#include "client/files/RawFile.h"
#include "engine/content/AssetKinds.h"
#include "engine/content/Manifest.h"
#include "engine/core/Attempt.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/files/Checksum.h"
#include "engine/files/ZipReader.h"
#include "engine/json/Records.h"
#include "tools/packing/AllCores.h"
#include "tools/packing/BundleArchive.h"
#include "tools/packing/ConfigSource.h"
#include "tools/packing/KnownClasses.h"
#include "tools/packing/MapGround.h"
#include "tools/packing/PhonePictures.h"
#include "tools/packing/check/CheckContent.h"
#include "tools/packing/fields/ComputedFields.h"

namespace packing {

using namespace engine;
using client::AssetBundleInfo;
using client::AssetBundleInfoList;

namespace {

constexpr const char* listName = client::UpdateDefines::server_filename;
constexpr std::pair<const char*, const char*> dataFolders[] = {
    {"base", "base.ab"}, {"config", "config.ab"}, {"data", "data.ab"}, {"lua", "binary.ab"}};

// The client opens these bundles at every start. If the content is a whole game, which has "base.ab", missing ones are
// added empty.
constexpr const char* alwaysOpened[] = {"binary.ab",  "config.ab",   "data.ab",
                                        "actions.ab", "behavior.ab", "ballistics.ab"};

void AddEmptyOnes(std::vector<BundleSource>& bundles) {
    const auto has = [&](std::string_view name) {
        return std::ranges::find(bundles, name, &BundleSource::name) != bundles.end();
    };
    if (!has("base.ab")) return;
    for (const char* name : alwaysOpened)
        if (!has(name)) bundles.push_back({.name = name});
}

std::vector<BundleSource> ReadSources(const fs::path& source) {
    if (!fs::is_directory(source)) throw FileNotFound(fmt::format("there is no folder {}", source.string()));
    std::vector<BundleSource> bundles;
    for (auto& [folder, name] : dataFolders)
        if (fs::exists(source / folder)) bundles.push_back(ReadDataFolder(source / folder, name));
    std::set<fs::path> folders;
    for (const fs::path& path : SourcesBelow(source))
        for (fs::path folder = path.parent_path(); folder != source && folder.has_relative_path();
             folder = folder.parent_path())
            if (folder.extension() == ".ab") folders.insert(folder);
    for (const fs::path& folder : folders)
        bundles.push_back(ReadBundleFolder(folder, folder.lexically_relative(source).generic_string()));
    if (bundles.empty())
        throw FileNotFound(fmt::format("{} contains no bundles (folders whose names end in \".ab\")", source.string()));
    AddEmptyOnes(bundles);
    return bundles;
}

// Warns about assets that would be left out because they are beside a bundle: "ui/Bag.template.json" instead of
// "ui/bag.ab/Bag.template.json".
void TellStrays(const fs::path& source) {
    const auto isPacked = [](const fs::path& folder) {
        return folder.extension() == ".ab" ||
               std::ranges::any_of(dataFolders, [&](const auto& each) { return folder == each.first; });
    };
    for (const fs::path& path : SourcesBelow(source)) {
        const fs::path inside = path.lexically_relative(source);
        const std::string kind = inside.stem().extension().string();
        if (inside.extension() == ".json" && kind.size() > 1 && AssetKinds::Find(kind.substr(1)) &&
            std::ranges::none_of(inside, isPacked))
            LogWarning("{} isn't packed, since it isn't in a bundle (a folder whose name ends in \".ab\")",
                       inside.generic_string());
    }
}

BundleSource MakeManifest(const std::vector<BundleSource>& bundles, const std::string& platform) {
    std::map<std::string, Manifest> document;
    Manifest& manifest = document["engine.Manifest"];
    for (const BundleSource& bundle : bundles) {
        std::set<std::string> needs = bundle.Needs();
        manifest.bundles[bundle.name] = {needs.begin(), needs.end()};
    }
    for (auto& [name, needs] : manifest.bundles)
        for (const std::string& need : needs)
            if (!manifest.bundles.contains(need))
                throw KeyNotFound(fmt::format("{} refers to the bundle {}, which doesn't exist", name, need));
    std::string text = fmt::format("{{\"engine.Manifest\": {}}}", WriteJson(manifest));
    return {.name = platform,
            .assets = {{Manifest::assetName, "data", std::string(Manifest::assetName) + ".json", ToBytes(text),
                        "engine.Manifest"}}};
}

// Comes last, since the checks read the text of the clips.
void StoreClips(std::vector<BundleSource>& bundles) {
    ForEachAsset(bundles, [](const BundleSource&, PackedAsset& asset) {
        if (asset.clip.empty()) return;
        asset.bytes = std::exchange(asset.clip, {});
        asset.kind = "clip";
        asset.file = asset.name + ".clip";
    });
}

AssetBundleInfoList ReadEarlierList(const Order& order, Result& result) {
    fs::path path = order.earlierList.empty() ? order.target / listName : order.earlierList;
    AssetBundleInfoList earlier;
    if (fs::exists(path))
        TellPlace("the earlier file list is damaged",
                  [&] { earlier = AssetBundleInfoList::Read(ReadFile(path), path.string()); });
    else if (order.earlierList.empty())
        result.missingList = std::move(path);
    else  // without the list, the release would be number 1 again, and clients with a later release would ignore it
        throw FileNotFound(fmt::format("the earlier file list {} doesn't exist", path.string()));
    return earlier;
}

// Warns about tables whose columns have changed since the last release. The programs that players have don't read such
// tables: they would show a world without its people, for example.
void TellChangedColumns(const BundleSource& config, const fs::path& last) {
    if (!fs::exists(last)) return;
    const auto columns = [](Bytes table) {
        client::RawFile file;
        file.ReadFile(std::move(table));
        return std::pair(file.MaxKeys, file.CRC);
    };
    Attempt("comparing the tables with those of the last release", [&] {
        const ZipReader zip = ZipReader::FromFile(last);
        for (const PackedAsset& table : config.assets) {
            const auto entry = table.file.starts_with("rawdata/") ? zip.Find(table.file) : std::nullopt;
            if (entry && columns(zip.Read(*entry)) != columns(table.bytes))
                LogWarning("the columns of {} have changed, so players need a new program for this release",
                           table.file);
        }
    });
}

bool IsIntact(const fs::path& file, const AssetBundleInfo& info) {
    return fs::exists(file) && int64_t(fs::file_size(file)) == info.fileSize && int64_t(Crc32OfFile(file)) == info.crc;
}

// Writes a bundle to the target folder, and returns its entry for the file list. Nearly all the time goes into
// compressing, so a bundle that the folder has already stays as it is. An unchanged bundle that the folder lacks is copied
// from the last release: another packer may compress it differently, and all players would download it again.
AssetBundleInfo WriteBundle(const BundleSource& bundle, const BundleArchive& archive, const fs::path& target,
                            const AssetBundleInfoList& earlier, const fs::path& lastRelease) {
    const fs::path file = target / bundle.name, published = lastRelease / bundle.name;
    const client::AssetBundleInfoPtr before = earlier.Find(bundle.name);
    if (before && !IsIntact(file, *before) && IsIntact(published, *before)) WriteAtomically(file, ReadFile(published));
    AssetBundleInfo entry;
    if (before && IsIntact(file, *before) && archive.IsIn(file)) {
        entry = *before;
    } else {
        const Bytes bytes = archive.Write();
        WriteAtomically(file, bytes);
        entry = {.filePath = bundle.name, .crc = Crc32(bytes), .fileSize = int64_t(bytes.size())};
    }
    entry.group = bundle.group;
    const bool same =
        before && before->crc == entry.crc && before->fileSize == entry.fileSize && before->group == entry.group;
    entry.version = same ? before->version : earlier.topVersion() + 1;
    entry.svn = same ? before->svn : entry.version;
    return entry;
}

}  // namespace

Result Pack(const Order& order) {
    KnowClasses();  // first, since reading a source file may also write objects of these classes
    std::vector<BundleSource> bundles = ReadSources(order.source);
    TellStrays(order.source);
    CheckContent(bundles, order.ownComponents);
    ComputeFields(bundles);
    CheckNamedAssets(bundles, order.ownComponents);
    AddMapGrounds(bundles);
    CheckTeleports(bundles);
    CompleteConfig(bundles);
    bundles.push_back(MakeManifest(bundles, order.platform));
    StoreClips(bundles);
    const fs::path lastRelease = order.earlierList.empty() ? order.target : order.earlierList.parent_path();
    if (order.platform == "Android" || order.platform == "iOS") CompressForPhones(bundles, {lastRelease, order.target});
    Result result{.bundles = bundles.size()};
    AssetBundleInfoList earlier = ReadEarlierList(order, result);
    for (const BundleSource& bundle : bundles)
        if (bundle.name == "config.ab") TellChangedColumns(bundle, lastRelease / bundle.name);
    // Without the scripts in "base.ab", no client could start.
    if (earlier.Find("base.ab") && std::ranges::find(bundles, "base.ab", &BundleSource::name) == bundles.end())
        throw FileNotFound(fmt::format("{} has no folder \"base\", unlike the source folder of the last release",
                                       order.source.string()));
    for (const BundleSource& bundle : bundles)
        for (std::string_view character : client::PathHelper::urlInValidChars)
            if (bundle.name.find(character) != bundle.name.npos)
                throw BadArgument(fmt::format("\"{}\" can't be downloaded: the name of a bundle can't contain \"{}\"",
                                              bundle.name, character));
    const std::vector<BundleArchive> archives(bundles.begin(), bundles.end());
    std::vector<AssetBundleInfo> entries(bundles.size());
    OnAllCores(bundles.size(), [&](size_t i) {
        entries[i] = WriteBundle(bundles[i], archives[i], order.target, earlier, lastRelease);
    });
    for (const AssetBundleInfo& entry : entries) {
        result.changed += entry.version > earlier.topVersion();
        result.bytes += uint64_t(entry.fileSize);
    }
    // The list is written last, so that it never names a bundle that hasn't been written yet.
    const AssetBundleInfoList release("packed for " + order.platform, std::move(entries));
    const Bytes list = release.Write();
    WriteAtomically(order.target / listName, list);
    result.number = release.topVersion();
    result.listMd5 = Md5(list);
    return result;
}

void Ship(const fs::path& release, const fs::path& target, const std::vector<std::string>& bundles) {
    const auto all = AssetBundleInfoList::Read(ReadFile(release / listName), listName);
    std::vector<AssetBundleInfo> shipped;
    for (const std::string& name : bundles) {
        client::AssetBundleInfoPtr info = all.Find(name);
        if (!info) throw KeyNotFound(fmt::format("the release has no bundle \"{}\"", name));
        WriteAtomically(JoinInside(target, name), ReadFile(release / name));
        shipped.push_back(*info);
    }
    WriteAtomically(target / listName, AssetBundleInfoList(all.header(), std::move(shipped)).Write());
}

}  // namespace packing
