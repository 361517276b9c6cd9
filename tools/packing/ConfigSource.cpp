#include "tools/packing/ConfigSource.h"

#include "client/assets/bundles/AssetbundleProperty.h"
#include "client/common/PathRunner.h"
#include "client/effects/play/IdleEffectGroupData.h"
#include "client/files/RawFileReaderUtils.h"
#include "client/scene/paths/TeleportModel.h"
#include "client/ui/sprites/SpriteConfig.h"
#include "engine/content/SpriteData.h"
#include "engine/core/Errors.h"
#include "engine/json/StrictRecords.h"
#include "tools/packing/TableSource.h"
#include "tools/packing/TeleportRoutes.h"

namespace packing {

using namespace engine;

namespace {

Bytes Written(const std::function<void(client::RawFile&)>& write) {
    client::RawFile file;
    file.StartWrite(4096);
    write(file);
    return file.written();
}

Bytes WritePaths(client::PathInfomation::Paths paths) {
    for (auto& [key, path] : paths) {
        if (path.id == 0) path.id = key;
        if (path.distance == 0)
            for (size_t i = 1; i < path.points.size(); ++i)
                path.distance += Distance(path.points[i - 1].position, path.points[i].position);
    }
    return Written([&](auto& file) { client::PathInfomation::Write(file, paths); });
}

Bytes WriteAnimations(OrderedMap<std::string, client::SpriteAnimationLookupData> animations) {
    return Written([&](auto& file) { client::SpriteAnimationLookup{std::move(animations)}.Write(file); });
}

// Returns whether a bundle is a variant in lower quality: "ui/icons-lod2.ab" contains the sprites of "ui/icons.ab"
// again, and the client chooses between them.
bool IsReducedVariant(std::string_view bundle) {
    return bundle.size() > 8 && bundle.substr(bundle.size() - 8, 4) == "-lod";
}

Bytes WriteSpriteIndex(const std::vector<BundleSource>& bundles) {
    client::SpriteData index;
    std::unordered_map<std::string, std::string> owners;
    for (const BundleSource& bundle : bundles) {
        for (const PackedAsset& asset : bundle.assets) {
            if (asset.kind != "atlas" || IsReducedVariant(bundle.name)) continue;
            for (const engine::SpriteData& sprite : ReadJson<AtlasData>(AsText(asset.bytes), asset.place).sprites) {
                auto [owner, isNew] = owners.emplace(sprite.name, bundle.name);
                if (!isNew && owner->second != bundle.name)
                    throw DuplicateKey(
                        fmt::format("both {} and {} have a sprite \"{}\", but sprite names must be unique",
                                    owner->second, bundle.name, sprite.name));
                index.Replace(sprite.name, bundle.name);
            }
        }
    }
    return Written([&](auto& file) { index.Write(file); });
}

// Returns the rows of the table of teleports; an empty list if there is no such table.
std::vector<client::teleportconfig> ReadTeleports(const BundleSource& config) {
    std::vector<client::teleportconfig> teleports;
    for (const PackedAsset& asset : config.assets) {
        if (asset.name != "rawdata.teleportconfig") continue;
        client::RawFile file;
        file.ReadFile(asset.bytes, asset.place);
        for (int i = 0; i < file.EntryCount; ++i)
            client::RawFileReaderUtils::ReadColumns(file, teleports.emplace_back());
    }
    return teleports;
}

using Converter = Bytes (*)(std::string_view text, const std::string& source);

template <auto write, class Source>
Bytes Convert(std::string_view text, const std::string& source) {
    return write(ReadJsonStrictly<Source>(text, source));
}

const std::map<std::string, Converter> converters{
    {"setting/assetbundle_property", Convert<client::AssetbundleProperty::Write, client::AssetbundleProperty::List>},
    {"setting/objpath", Convert<WritePaths, client::PathInfomation::Paths>},
    {"setting/teleport_path", Convert<client::TeleportModel::WriteAllPath, client::TeleportModel::Routes>},
    {"lookup/effectlifetime", Convert<client::effectLifetime::Write, std::map<std::string, int>>},
    {"lookup/idleeffectgroupdata", Convert<client::IdleEffectGroupData::Write, std::vector<client::IdleEffectGroup>>},
    {"lookup/sprite_animations", Convert<WriteAnimations, OrderedMap<std::string, client::SpriteAnimationLookupData>>},
};

}  // namespace

bool ConvertConfig(std::string& name, Bytes& bytes, const std::string& source) {
    if (name.starts_with("rawdata/") || IsTable("config/" + name)) {
        size_t dot = std::min(name.rfind('.'), name.size());
        std::string rowName = name.substr(std::min(dot + 1, name.size()));
        name.resize(dot);
        bytes = WriteTable("config/" + name, rowName, AsText(bytes), source);
    } else if (auto converter = converters.find(name); converter != converters.end()) {
        bytes = converter->second(AsText(bytes), source);
    } else {
        return false;
    }
    return true;
}

void CompleteConfig(std::vector<BundleSource>& bundles) {
    auto config = std::find_if(bundles.begin(), bundles.end(),
                               [](const BundleSource& bundle) { return bundle.name == "config.ab"; });
    if (config == bundles.end()) return;
    auto add = [&](const std::string& path, const std::function<Bytes()>& write) {
        std::string name = path;
        std::replace(name.begin(), name.end(), '/', '.');
        if (std::none_of(config->assets.begin(), config->assets.end(),
                         [&](const PackedAsset& asset) { return asset.name == name; }))
            config->assets.push_back({name, "text", path + ".bytes", write(), {}});
    };
    add("setting/teleport_path",
        [&] { return client::TeleportModel::WriteAllPath(FindRoutes(ReadTeleports(*config))); });
    for (auto& [path, convert] : converters) add(path, [&] { return convert("null", path); });
    for (const std::string& url : TableUrls())
        add(url.substr(std::string_view("config/").size()), [&] { return WriteTable(url, "", "[]", url); });
    add("lookup/spritealtas", [&] { return WriteSpriteIndex(bundles); });
}

}  // namespace packing
