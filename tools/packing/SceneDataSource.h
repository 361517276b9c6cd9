// Converts the data of a map that its editor creates (client/scene/objects/SESceneData.h), written as JSON with
// rotations in degrees. The file "scene_data.scenedata.json" becomes the text "scene_data":
//
//     {"sceneID": 5, "sceneName": "Village",
//      "triggetRects": {"1": {"tag": 2, "left": 0, "right": 4, "top": 4, "args": ["Fountain"]}},
//      "SceneEffectList": [{"name": "Fountain", "assetBundleName": "effect/fountain.ab", "position": [2, 0, 2]}],
//      "SceneAudioList": [{"name": "Brook", "assetBundleName": "sound/brook.ab", "position": [3, 0, 5],
//                          "configJsonData": {"audioSourceData": {"loop": true, "volume": 1, "maxDistance": 20}}}]}
//
// Each entry of "SceneChunkList" is the main template of a bundle, and belongs to the walkable ground of the map that
// "sceneName" names. A sound is loaded where it can be heard, unless "activeBoundRadius" is set.
//
// Also converts the file that names a map's scene: "config.mapconfig.json" becomes the text "config":
//
//     {"name": "Village", "assetBundleName": "map/village.ab"}
#pragma once

#include "tools/packing/PackedAsset.h"

namespace packing {

// Converts the asset if its name ends in ".scenedata.json" or ".mapconfig.json". Leaves all others unchanged.
void ConvertSceneData(PackedAsset& asset, const std::string& source);

}  // namespace packing
