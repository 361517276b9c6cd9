// What a map consists of: its own scene, the scenes that belong to it, and the pieces that come when somebody is near.
//
//     for (const MapPart& part : MapParts(bundles).Of(bundle, scene)) Read(part.objects, part.bundle);
#pragma once

#include "tools/packing/BundleFolder.h"

namespace client {
class SESceneData;
}

namespace packing {

struct MapPart {
    std::string bundle;   // whose assets it names
    std::string objects;  // the text of a list, as a scene has it
};

class MapParts {
public:
    // Refuses pieces of a map that isn't there, and child scenes that aren't.
    explicit MapParts(const std::vector<BundleSource>& bundles);

    std::vector<MapPart> Of(const BundleSource& bundle, const PackedAsset& scene) const;
    // It comes with a map, and is none by itself.
    bool IsPartOfAnother(const BundleSource& bundle, const PackedAsset& scene) const;

    // The text of a scene's list of objects, inside the scene's own; empty when it has none.
    static std::string_view ObjectsOf(const PackedAsset& scene);

private:
    void AddPieces(const BundleSource& bundle, const PackedAsset& sceneData);

    using Key = std::pair<std::string, std::string>;  // a bundle and, in lower case, a scene
    std::map<Key, std::vector<MapPart>> added_;       // for every map
    std::set<Key> parts_;
};

// What an editor knows of a map, as it was packed (SceneDataSource.h).
bool IsSceneData(const PackedAsset& asset);
client::SESceneData ReadSceneData(const PackedAsset& asset);

}  // namespace packing
