#include "tools/packing/BundleFolder.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/json/StrictRecords.h"
#include "engine/text/Text.h"
#include "engine/text/Unicode.h"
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

// Other files are left out: they are the working files from which authors have exported these, such as ".blend".
const std::map<std::string, std::string, std::less<>> kindsByEnding{
    {".png", "texture"}, {".jpg", "texture"}, {".jpeg", "texture"},  {".ogg", "audio"}, {".wav", "audio"},
    {".mp3", "audio"},   {".flac", "audio"},  {".ttf", "font"},      {".otf", "font"},  {".ttc", "font"},
    {".mesh", "mesh"},   {".glsl", "shader"}, {".json", "text"},     {".txt", "text"},  {".bytes", "text"},
    {".lua", "text"},    {".md", "text"},     {".csv", "text"},      {".xml", "text"},  {"", "text"},
    {".bin", "text"},    {".proto", "text"},  {".protocol", "text"},
};

constexpr std::string_view filmEndings[] = {".mp4", ".webm"};

std::string EndingOf(const fs::path& path) {
    return ToLower(path.extension().string());
}

// Returns the kind of asset that a file becomes. If it isn't packed, warns about it and returns an empty text.
std::string KindOf(const fs::path& path, const std::string& place) {
    const std::string ending = EndingOf(path);
    if (const auto kind = kindsByEnding.find(ending); kind != kindsByEnding.end()) return kind->second;
    if (std::ranges::count(filmEndings, ending))
        LogWarning(
            "{} isn't packed: films can only be played from the folder \"films\", which is installed with the program",
            place);
    else
        LogWarning("{} isn't packed: the game can't read {} files (if a script can, change the ending to .bytes)",
                   place, ending);
    return {};
}

// Returns the name of a data asset's class.
std::string ClassOf(const PackedAsset& asset) {
    JsonReader in(AsText(asset.bytes), asset.place);
    in.BeginObject();
    return in.NextMember() ? std::string(in.key()) : std::string();
}

[[noreturn]] void RefuseDouble(const std::string& first, const std::string& second) {
    throw DuplicateKey(
        fmt::format("{} and {} have the same name to the client, which ignores case and extensions", first, second));
}

// Adds the assets that were made from a model or an atlas. `place` is the path of that model or atlas, for messages.
void AddMade(std::vector<PackedAsset>& assets, std::vector<PackedAsset> made, const std::string& place) {
    for (PackedAsset& asset : made) {
        asset.place = fmt::format("{} ({})", place, asset.file);
        assets.push_back(std::move(asset));
    }
}

// Warns about scripts, tables and texts in another encoding, such as GBK, in which spreadsheets often save .csv files.
void CheckEncoding(const PackedAsset& asset) {
    constexpr char compiledScript = '\x1B';
    const std::string_view text = AsText(asset.bytes);
    constexpr std::string_view endings[] = {".lua", ".json", ".csv", ".txt"};
    if (std::ranges::count(endings, EndingOf(asset.place)) && !text.starts_with(compiledScript) && !IsValidUtf8(text))
        LogWarning("{} isn't saved as UTF-8, so players would see wrong letters", asset.place);
}

void AddFile(std::vector<PackedAsset>& assets, const fs::path& path, const std::string& file,
             const std::string& place) {
    const std::string ending = EndingOf(path), stem = path.stem().string();
    if (ending == ".gltf" || ending == ".glb") {
        const auto beside = [&](const std::string& name) {
            const fs::path folder = fs::path(place).parent_path();  // messages name the author's folder, not its copy
            const fs::path other = path.parent_path() / JoinInside(folder, name).lexically_relative(folder);
            if (!fs::exists(other)) throw FileNotFound(fmt::format("the file \"{}\" is missing", name));
            return ReadFile(other);
        };
        return AddMade(assets, ReadGltf(ReadFile(path), place, beside), place);
    }
    const std::string kind = KindOf(path, place);
    if (kind.empty()) return;
    PackedAsset asset{stem, kind, file, ReadFile(path), {}, place};
    CheckEncoding(asset);
    size_t dot = stem.rfind('.');
    if (ending == ".json" && dot != stem.npos && dot > 0) {
        asset.name = stem.substr(0, dot);
        asset.kind = stem.substr(dot + 1);
    }
    if (asset.kind == "data") asset.type = ClassOf(asset);
    if (asset.kind == "action") asset.source = AsText(asset.bytes);
    ConvertActionGraph(asset, place);
    ConvertSceneData(asset, place);
    ConvertFlight(asset, place);
    assets.push_back(std::move(asset));
}

// Sprites are named after their image files, so each name may occur only once in an atlas.
void AddPicture(std::vector<Picture>& pictures, Picture added, const std::string& atlas) {
    const auto nameOf = [](const Picture& each) { return ToLower(fs::path(each.file).stem().string()); };
    const auto same = std::ranges::find(pictures, nameOf(added), nameOf);
    if (same != pictures.end()) RefuseDouble(atlas + "/" + same->file, atlas + "/" + added.file);
    pictures.push_back(std::move(added));
}

void AddAtlas(std::vector<PackedAsset>& assets, const fs::path& folder, const std::string& place) {
    std::vector<Picture> pictures;
    std::string details;
    for (const fs::path& path : SourcesBelow(folder)) {
        const std::string file = path.lexically_relative(folder).generic_string(), ending = EndingOf(path);
        const auto kind = kindsByEnding.find(ending);
        if (kind != kindsByEnding.end() && kind->second == "texture")
            AddPicture(pictures, {file, ReadFile(path)}, place);
        else if (path.filename() == "sprites.json")
            details = ReadTextFile(path);
        // a folder of images may also contain notes and licences
        else if (!ending.empty() && ending != ".txt" && ending != ".md")
            LogWarning("{}/{} isn't packed: an atlas can only contain PNG and JPG files", place, file);
    }
    AddMade(assets, MakeAtlas(place, pictures, details), place);
}

void PutMainFirst(BundleSource& bundle, const std::string& named) {
    std::vector<PackedAsset>& assets = bundle.assets;
    auto rank = [&](const PackedAsset& asset) {
        static constexpr std::array leading{"template", "atlas", "data"};
        size_t kind = size_t(std::find(leading.begin(), leading.end(), asset.kind) - leading.begin());
        bool isNamed = ToLower(asset.name) == ToLower(named.empty() ? fs::path(bundle.name).stem().string() : named);
        return std::pair(!isNamed, kind);
    };
    auto main = std::min_element(assets.begin(), assets.end(),
                                 [&](const PackedAsset& a, const PackedAsset& b) { return rank(a) < rank(b); });
    bundle.hasChosenMain = main != assets.end() && !rank(*main).first;
    if (!named.empty() && !bundle.hasChosenMain)
        throw KeyNotFound(
            fmt::format("{}/bundle.json names the main asset \"{}\", which doesn't exist", bundle.name, named));
    if (main != assets.end()) std::rotate(assets.begin(), main, main + 1);
}

void RefuseDoubles(const BundleSource& bundle) {
    std::map<std::pair<std::string, std::string>, std::string> places;  // by an asset's name and kind: its source file
    for (const PackedAsset& asset : bundle.assets) {
        const auto [first, isNew] = places.emplace(std::pair(ToLower(asset.name), asset.kind), asset.place);
        if (!isNew) RefuseDouble(first->second, asset.place);
    }
}

// Collects the bundles that a JSON text refers to, as in "ui/common.ab:star".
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
        JsonReader in(AsText(asset.bytes), asset.place);
        CollectNeeds(in, needs);
    }
    needs.erase(name);
    return needs;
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
            const std::string atlas = file.substr(0, end + 6), atlasPlace = bundle.name + "/" + atlas;
            if (atlases.insert(atlas).second)
                TellPlace(atlasPlace, [&] { AddAtlas(bundle.assets, folder / atlas, atlasPlace); });
        } else if (EndingOf(path) != ".bin") {  // .bin files are read with the glTF model that they belong to
            TellPlace(place, [&] { AddFile(bundle.assets, path, file, place); });
        }
    }
    bundle.group = settings.group;
    PutMainFirst(bundle, settings.main);
    RefuseDoubles(bundle);
    return bundle;
}

// Converts a file in its author's format, such as JSON, to the format that the client reads.
static void ConvertData(PackedAsset& asset) {
    const std::string ending = EndingOf(asset.place);
    if (ending == ".protocol") {
        asset.bytes = WriteProtocolFile(ReadProtocolText(AsText(asset.bytes), asset.place));
    } else if (ending == ".json" && asset.place.starts_with("config/")) {
        std::string text(AsText(asset.bytes));
        if (ConvertConfig(asset.name, asset.bytes, asset.place)) asset.source = std::move(text);
        // Other files are for the game's own scripts and stay unchanged.
    }
}

BundleSource ReadDataFolder(const fs::path& folder, std::string name) {
    BundleSource bundle{.name = std::move(name)};
    for (const fs::path& path : SourcesBelow(folder)) {
        const fs::path relative = path.lexically_relative(folder);
        const std::string place = (folder.filename() / relative).generic_string();
        if (KindOf(path, place).empty()) continue;
        PackedAsset asset{ToLower((relative.parent_path() / relative.stem()).generic_string()),
                          "text",
                          {},
                          ReadFile(path),
                          {},
                          place};
        CheckEncoding(asset);
        TellPlace(asset.place, [&] { ConvertData(asset); });
        asset.file = asset.name + (EndingOf(path) == ".lua" ? ".lua" : ".bytes");
        std::replace(asset.name.begin(), asset.name.end(), '/', '.');
        bundle.assets.push_back(std::move(asset));
    }
    RefuseDoubles(bundle);
    return bundle;
}

}  // namespace packing
