#include "tools/packing/BundleFolder.h"

#include "engine/content/Bundle.h"
#include "engine/core/Errors.h"
#include "engine/files/ZipWriter.h"
#include "engine/json/StrictRecords.h"
#include "engine/text/Text.h"
#include "tools/packing/ActionGraphSource.h"
#include "tools/packing/Atlas.h"
#include "tools/packing/ConfigSource.h"
#include "tools/packing/FlightSource.h"
#include "tools/packing/Gltf.h"
#include "tools/packing/SceneDataSource.h"
#include "tools/protocols/ProtocolFile.h"

namespace packing {

using namespace engine;

namespace {

struct Settings {
    std::string main;
    int group = 0;
    BOOST_DESCRIBE_CLASS(Settings, (), (main, group), (), ())
};

struct Index {
    std::string bundle;
    std::vector<Bundle::Entry> assets;
    BOOST_DESCRIBE_CLASS(Index, (), (bundle, assets), (), ())
};

const std::map<std::string, std::string, std::less<>> kindsByEnding{
    {".png", "texture"}, {".jpg", "texture"}, {".ogg", "audio"}, {".wav", "audio"},  {".glsl", "shader"},
    {".ttf", "font"},    {".otf", "font"},    {".mp4", "video"}, {".webm", "video"}, {".mesh", "mesh"},
};

// The class that a data asset names.
std::string ClassOf(const PackedAsset& asset) {
    JsonReader in(AsText(asset.bytes), asset.file);
    in.BeginObject();
    return in.NextMember() ? std::string(in.key()) : std::string();
}

void AddFile(BundleSource& bundle, const fs::path& path, const std::string& file) {
    std::vector<PackedAsset>& assets = bundle.assets;
    Bytes bytes = ReadFile(path);
    std::string ending = ToLower(path.extension().string()), stem = path.stem().string();
    if (ending == ".gltf" || ending == ".glb") {
        auto beside = [&](const std::string& name) { return ReadFile(JoinInside(path.parent_path(), name)); };
        for (PackedAsset& asset : ReadGltf(bytes, stem, beside)) assets.push_back(std::move(asset));
        return;
    }
    PackedAsset asset{stem, "text", file, std::move(bytes), {}};
    const std::string place = PlaceOf(bundle, asset);
    if (auto kind = kindsByEnding.find(ending); kind != kindsByEnding.end()) asset.kind = kind->second;
    size_t dot = stem.rfind('.');
    if (ending == ".json" && dot != stem.npos && dot > 0) {
        asset.name = stem.substr(0, dot);
        asset.kind = stem.substr(dot + 1);
    }
    if (asset.kind == "data") asset.type = ClassOf(asset);
    if (asset.kind == "action") {
        asset.source = AsText(asset.bytes);
        asset.sourceFile = place;
    }
    ConvertActionGraph(asset, place);
    ConvertSceneData(asset, place);
    ConvertFlight(asset, place);
    assets.push_back(std::move(asset));
}

void AddAtlas(std::vector<PackedAsset>& assets, const fs::path& folder, const fs::path& place) try {
    std::vector<Picture> pictures;
    std::string details;
    for (const fs::path& path : SourcesBelow(folder)) {
        if (ToLower(path.extension().string()) == ".png") pictures.push_back({path.stem().string(), ReadFile(path)});
        if (path.filename() == "sprites.json") details = ReadTextFile(path);
    }
    for (PackedAsset& asset : MakeAtlas(folder.stem().string(), pictures, details)) assets.push_back(std::move(asset));
} catch (const Failure& error) {
    throw FormatError(fmt::format("{}/{}", place.parent_path().generic_string(), error.what()));
}

void PutMainFirst(std::vector<PackedAsset>& assets, const std::string& named, const std::string& bundle) {
    auto rank = [&](const PackedAsset& asset) {
        static constexpr std::array leading{"template", "atlas", "data"};
        size_t kind = size_t(std::find(leading.begin(), leading.end(), asset.kind) - leading.begin());
        bool isNamed = ToLower(asset.name) == ToLower(named.empty() ? fs::path(bundle).stem().string() : named);
        return std::pair(!isNamed, kind);
    };
    auto main = std::min_element(assets.begin(), assets.end(),
                                 [&](const PackedAsset& a, const PackedAsset& b) { return rank(a) < rank(b); });
    if (!named.empty() && (main == assets.end() || rank(*main).first))
        throw KeyNotFound(fmt::format("{} has no asset \"{}\" to be its main one", bundle, named));
    if (main != assets.end()) std::rotate(assets.begin(), main, main + 1);
}

void RefuseDoubles(const BundleSource& bundle) {
    std::set<std::pair<std::string, std::string>> seen;
    for (const PackedAsset& asset : bundle.assets)
        if (!seen.emplace(ToLower(asset.name), asset.kind).second)
            throw DuplicateKey(fmt::format("{} has two assets \"{}\" of kind {}", bundle.name, asset.name, asset.kind));
}

// Everything in quotes that leads into another bundle, as "ui/common.ab:star".
void CollectNeeds(JsonReader& in, std::set<std::string>& needs) {
    switch (in.Peek()) {
        case JsonReader::Kind::Object:
            in.BeginObject();
            while (in.NextMember()) CollectNeeds(in, needs);
            break;
        case JsonReader::Kind::List:
            in.BeginList();
            while (in.NextItem()) CollectNeeds(in, needs);
            break;
        case JsonReader::Kind::Text: {
            std::string_view text = in.ReadText();
            if (size_t end = text.find(".ab:"); end != text.npos)
                needs.emplace(text.substr(text.starts_with('@'), end + 3 - text.starts_with('@')));
            break;
        }
        default:
            in.Skip();
    }
}

}  // namespace

std::set<std::string> BundleSource::Needs() const {
    std::set<std::string> needs;
    for (const PackedAsset& asset : assets) {
        if (!asset.file.ends_with(".json") || asset.kind == "text") continue;
        JsonReader in(AsText(asset.bytes), asset.file);
        CollectNeeds(in, needs);
    }
    needs.erase(name);
    return needs;
}

Bytes BundleSource::Write() const {
    Index index{name, {}};
    for (const PackedAsset& asset : assets) index.assets.push_back({asset.name, asset.kind, asset.file, asset.type});
    ZipWriter zip;
    zip.Add("index.json", WriteJson(index, JsonStyle::Indented));
    for (const PackedAsset& asset : assets) zip.Add(asset.file, asset.bytes);
    return zip.Finish();
}

std::vector<fs::path> SourcesBelow(const fs::path& folder) {
    std::vector<fs::path> files = FilesBelow(folder);
    std::erase_if(files, [&](const fs::path& path) {
        return std::ranges::any_of(path.lexically_relative(folder), [](const fs::path& part) {
            return part.string().starts_with('.') || part.string().ends_with('~');
        });
    });
    return files;
}

BundleSource ReadBundleFolder(const fs::path& folder, std::string name) {
    BundleSource bundle{.name = std::move(name)};
    Settings settings;
    std::set<fs::path> atlases;
    for (const fs::path& path : SourcesBelow(folder)) {
        const std::string file = path.lexically_relative(folder).generic_string(), place = bundle.name + "/" + file;
        if (file == "bundle.json") {
            settings = ReadJsonStrictly<Settings>(ReadTextFile(path), place);
        } else if (size_t end = file.find(".atlas/"); end != file.npos) {
            const std::string atlas = file.substr(0, end + 6);
            if (atlases.insert(atlas).second) AddAtlas(bundle.assets, folder / atlas, bundle.name + "/" + atlas);
        } else if (path.extension() != ".bin") {  // glTF's numbers
            TellPlace(place, [&] { AddFile(bundle, path, file); });
        }
    }
    bundle.group = settings.group;
    PutMainFirst(bundle.assets, settings.main, bundle.name);
    RefuseDoubles(bundle);
    return bundle;
}

// Texts that people write become the files that the client reads.
static void ConvertData(PackedAsset& asset, const fs::path& place) {
    const std::string ending = place.extension().string(), source = place.generic_string();
    if (ending == ".protocol") {
        asset.bytes = WriteProtocolFile(ReadProtocolText(AsText(asset.bytes), source));
    } else if (ending == ".json" && *place.begin() == "config") {
        std::string text(AsText(asset.bytes));
        if (!ConvertConfig(asset.name, asset.bytes, source)) return;  // the game's own scripts read it
        asset.source = std::move(text);
        asset.sourceFile = source;
    }
}

BundleSource ReadDataFolder(const fs::path& folder, std::string name) {
    BundleSource bundle{.name = std::move(name)};
    for (const fs::path& path : SourcesBelow(folder)) {
        fs::path relative = path.lexically_relative(folder);
        PackedAsset asset{
            ToLower((relative.parent_path() / relative.stem()).generic_string()), "text", {}, ReadFile(path), {}};
        const fs::path place = folder.filename() / relative;
        TellPlace(place.generic_string(), [&] { ConvertData(asset, place); });
        asset.file = asset.name + (path.extension() == ".lua" ? ".lua" : ".bytes");
        std::replace(asset.name.begin(), asset.name.end(), '/', '.');
        bundle.assets.push_back(std::move(asset));
    }
    RefuseDoubles(bundle);
    return bundle;
}

}  // namespace packing
