// The parts of a map: its own scene, its child scenes, and the objects that are loaded when the player comes near.
//
//     for (const MapPart& part : MapParts(bundles).Of(bundle, scene)) Read(part.objects, part.bundle);
#pragma once

#include "tools/packing/BundleFolder.h"

namespace client {
class SESceneData;
}

namespace packing {

struct MapPart {
    std::string bundle;   // the bundle in which the references of `objects` are looked up
    std::string objects;  // a JSON list, as in a scene's "objects"
};

class MapParts {
public:
    // Finds the parts of all maps. Throws if a child scene doesn't exist, or if objects belong to a map that doesn't
    // exist.
    explicit MapParts(const std::vector<BundleSource>& bundles);

    std::vector<MapPart> Of(const BundleSource& bundle, const PackedAsset& scene) const;
    // Returns whether the scene is only a child scene of other maps, and no map itself.
    bool IsPartOfAnother(const BundleSource& bundle, const PackedAsset& scene) const;

    // Returns the part of a scene's text that lists its objects, or an empty text if there is none.
    static std::string_view ObjectsOf(const PackedAsset& scene);

private:
    void AddPieces(const BundleSource& bundle, const PackedAsset& sceneData);

    using Key = std::pair<std::string, std::string>;  // the names of a bundle and, in lower case, of a scene
    std::map<Key, std::vector<MapPart>> added_;       // by map: its child scenes and the objects loaded near the player
    std::set<Key> parts_;
};

// Returns whether the asset is the packed form of the data that the map editor creates (SceneDataSource.h).
bool IsSceneData(const PackedAsset& asset);
client::SESceneData ReadSceneData(const PackedAsset& asset);

}  // namespace packing
