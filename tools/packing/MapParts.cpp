#include "tools/packing/MapParts.h"

#include "client/files/RawFile.h"
#include "client/scene/loading/MapResInfo.h"
#include "client/scene/objects/SESceneData.h"
#include "engine/core/Errors.h"
#include "engine/json/Json.h"
#include "engine/json/Records.h"
#include "engine/text/Text.h"
#include "tools/packing/check/CheckContent.h"
#include "tools/packing/fields/SourceTree.h"

namespace packing {

using namespace engine;

namespace {

// Returns the child scenes of a map; std::nullopt if the scene isn't a map.
std::optional<std::vector<client::ChildScene>> ChildrenOf(ContentIndex& index, const BundleSource& bundle,
                                                          const PackedAsset& scene) {
    std::optional<std::vector<client::ChildScene>> children;
    SourceTree(index, bundle, scene).ForEach([&](const SourceObject& object) {
        for (const SourceComponent& each : object.components)
            if (each.IsNamed("MapResInfo")) children = each.Get<std::vector<client::ChildScene>>("m_ChildScenes");
    });
    return children;
}

// Returns the objects that `data` places on the map; each is the main template of a bundle. Leaves out objects that
// only appear by a trigger, since they aren't always there.
std::vector<MapPart> PiecesOf(const client::SESceneData& data) {
    std::vector<MapPart> pieces;
    for (const client::SceneObjConfig& piece : data.SceneChunkList) {
        if (piece.assetBundleName.empty() || piece.isTriggerReferenced) continue;
        const Quat& turn = piece.rotation;
        pieces.push_back(
            {piece.assetBundleName,
             fmt::format(R"([{{"template": "", "position": {}, "rotation": [{}, {}, {}, {}], "scale": {}}}])",
                         WriteJson(piece.position), JsonNumber(turn.x), JsonNumber(turn.y), JsonNumber(turn.z),
                         JsonNumber(turn.w), WriteJson(piece.scale))});
    }
    return pieces;
}

}  // namespace

bool IsSceneData(const PackedAsset& asset) {
    return asset.name == "scene_data" && asset.kind == "text";
}

client::SESceneData ReadSceneData(const PackedAsset& asset) {
    client::RawFile file;
    file.ReadFromBytes(asset.bytes);
    client::SESceneData data;
    data.Read(file);
    return data;
}

MapParts::MapParts(const std::vector<BundleSource>& bundles) {
    ContentIndex index(bundles);
    for (const BundleSource& bundle : bundles)
        for (const PackedAsset& scene : bundle.assets) {
            const auto children = scene.kind == "scene" ? ChildrenOf(index, bundle, scene) : std::nullopt;
            if (!children) continue;
            std::vector<MapPart>& added = added_[{bundle.name, ToLower(scene.name)}];
            for (const client::ChildScene& child : *children) {
                const auto owner = std::ranges::find(bundles, child.abname, &BundleSource::name);
                const ContentIndex::Found found =
                    owner == bundles.end() ? ContentIndex::Found() : index.Find(*owner, child.scenename, "scene");
                if (!found)
                    throw FormatError(fmt::format("{}: its child scene \"{}\" isn't in \"{}\"", PlaceOf(bundle, scene),
                                                  child.scenename, child.abname));
                parts_.insert({child.abname, ToLower(child.scenename)});
                added.push_back({child.abname, std::string(ObjectsOf(*found.asset))});
            }
        }
    for (const BundleSource& bundle : bundles)
        for (const PackedAsset& asset : bundle.assets)
            if (IsSceneData(asset)) AddPieces(bundle, asset);
}

void MapParts::AddPieces(const BundleSource& bundle, const PackedAsset& sceneData) {
    const client::SESceneData data = ReadSceneData(sceneData);
    const std::vector<MapPart> pieces = PiecesOf(data);
    bool isKnown = pieces.empty();
    for (auto& [map, added] : added_)
        if (map.second == ToLower(data.sceneName)) {
            added.insert(added.end(), pieces.begin(), pieces.end());
            isKnown = true;
        }
    if (!isKnown)
        throw FormatError(fmt::format("{}: its pieces belong to the \"sceneName\" \"{}\", which is not a map",
                                      PlaceOf(bundle, sceneData), data.sceneName));
}

std::vector<MapPart> MapParts::Of(const BundleSource& bundle, const PackedAsset& scene) const {
    std::vector<MapPart> all{{bundle.name, std::string(ObjectsOf(scene))}};
    if (const auto added = added_.find({bundle.name, ToLower(scene.name)}); added != added_.end())
        all.insert(all.end(), added->second.begin(), added->second.end());
    std::erase_if(all, [](const MapPart& part) { return part.objects.empty(); });
    return all;
}

bool MapParts::IsPartOfAnother(const BundleSource& bundle, const PackedAsset& scene) const {
    const Key key{bundle.name, ToLower(scene.name)};
    return parts_.contains(key) && !added_.contains(key);
}

std::string_view MapParts::ObjectsOf(const PackedAsset& scene) {
    JsonReader in(AsText(scene.bytes), scene.place);
    in.BeginObject();
    while (in.NextMember()) {
        std::string_view member = in.key();
        if (member == "objects" && in.Peek() == JsonReader::Kind::List) return in.Skip();
        in.Skip();
    }
    return {};
}

}  // namespace packing
