// Checks that the scene of a map exists, and the bundles of the objects that are loaded when the player comes near.
#include "client/scene/camera/CineMapCamera.h"
#include "client/scene/loading/MapConfig.h"
#include "client/scene/loading/MapMacro.h"
#include "client/scene/objects/SESceneData.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/text/Text.h"
#include "tools/packing/MapParts.h"
#include "tools/packing/check/CheckContent.h"
#include "tools/packing/fields/SourceTree.h"

namespace packing {

using namespace engine;

namespace {

const BundleSource* FindBundle(const std::vector<BundleSource>& bundles, const std::string& name) {
    const auto found = std::ranges::find(bundles, name, &BundleSource::name);
    return found == bundles.end() ? nullptr : &*found;
}

// Checks that the object's bundle exists and that its main asset is a template, since the client loads that template.
void CheckPiece(const std::vector<BundleSource>& bundles, const client::SceneObjConfig& piece,
                const std::string& place) {
    const std::string& source = piece.assetBundleName;
    if (source.empty()) return;
    const BundleSource* bundle = FindBundle(bundles, source);
    if (!bundle)
        throw FormatError(
            fmt::format("{}: \"{}\" comes from \"{}\", which is not a bundle", place, piece.name, source));
    const PackedAsset* main = bundle->assets.empty() ? nullptr : &bundle->assets[0];
    if (!main || main->kind != "template")
        throw FormatError(
            fmt::format("{}: \"{}\" comes from \"{}\", whose main asset is not a template", place, piece.name, source));
    if (!piece.prefabName.empty() && ToLower(piece.prefabName) != ToLower(main->name))
        throw FormatError(fmt::format("{}: \"{}\" would show \"{}\", the main asset of \"{}\", and not \"{}\"", place,
                                      piece.name, main->name, source, piece.prefabName));
}

bool HasScene(const std::vector<BundleSource>& bundles, const std::string& name) {
    return std::ranges::any_of(bundles, [&](const BundleSource& bundle) {
        return std::ranges::any_of(bundle.assets, [&](const PackedAsset& asset) {
            return asset.kind == "scene" && ToLower(asset.name) == ToLower(name);
        });
    });
}

// Returns whether the asset names the scene of a map, as "scenemap/village/config.ab" does for "village".
bool IsMapConfig(const BundleSource& bundle, const PackedAsset& asset) {
    return asset.name == "config" && asset.kind == "text" && bundle.name.starts_with("scenemap/") &&
           bundle.name.ends_with("/config.ab");
}

// The scenes of maps with and without a camera.
struct Cameras {
    std::set<std::string> with, without;
};

void CheckMapConfig(const std::vector<BundleSource>& bundles, ContentIndex& index, const PackedAsset& asset,
                    const std::string& place, Cameras& cameras) {
    const client::MapConfig map = client::MapConfig::Read(asset.bytes, place);
    const BundleSource* bundle = FindBundle(bundles, map.assetBundleName);
    const ContentIndex::Found scene = bundle ? index.Find(*bundle, map.name, "scene") : ContentIndex::Found();
    if (!scene)
        throw FormatError(fmt::format("{}: there is no scene \"{}\" in \"{}\"", place, map.name, map.assetBundleName));
    SourceTree tree(index, *bundle, *scene.asset);
    bool isMap = !tree.isWhole(), hasCamera = isMap;
    tree.ForEach([&](SourceObject& object) {
        const SourceComponent* info = object.Find("MapResInfo");
        isMap |= object.tag == client::MapMacro::MapResInfoNode && info;
        // The camera may also be in a child scene.
        hasCamera |= object.MayHave(TypeOf<client::CineMapCamera>()) || (info && info->Find("m_ChildScenes"));
    });
    if (!isMap)
        throw FormatError(fmt::format("{}: no object has the tag \"{}\" and a MapResInfo, which every map needs",
                                      PlaceOf(*bundle, *scene.asset), client::MapMacro::MapResInfoNode));
    (hasCamera ? cameras.with : cameras.without).insert(PlaceOf(*bundle, *scene.asset));
}

}  // namespace

void CheckSceneData(const std::vector<BundleSource>& bundles) {
    ContentIndex index(bundles);
    Cameras cameras;
    ForEachAsset(bundles, [&](const BundleSource& bundle, const PackedAsset& asset) {
        const std::string place = PlaceOf(bundle, asset);
        if (IsMapConfig(bundle, asset)) CheckMapConfig(bundles, index, asset, place, cameras);
        if (!IsSceneData(asset)) return;
        const client::SESceneData data = ReadSceneData(asset);
        for (const auto* list : {&data.SceneEffectList, &data.SceneChunkList, &data.SceneAudioList})
            for (const client::SceneObjConfig& piece : *list) CheckPiece(bundles, piece, place);
        // If there are pieces of the map's ground, MapParts throws.
        if (!data.sceneName.empty() && data.SceneChunkList.empty() && !HasScene(bundles, data.sceneName))
            LogWarning("{}: there is no scene \"{}\", as which \"sceneName\" names the map", place, data.sceneName);
    });
    if (cameras.with.empty()) return;  // The game's program or its scripts provide the camera.
    for (const std::string& scene : cameras.without)
        LogWarning("{}: players won't see this map, since no object has a CineMapCamera", scene);
}

}  // namespace packing
