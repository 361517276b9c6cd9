// What a map's editor knows of it (client/scene/objects/SESceneData.h), written as JSON with rotations in degrees. The
// file "scene_data.scenedata.json" becomes the text "scene_data":
//
//     {"sceneID": 5, "sceneName": "Village",
//      "triggetRects": {"1": {"tag": 2, "left": 0, "right": 4, "top": 4, "args": ["Fountain"]}},
//      "SceneEffectList": [{"name": "Fountain", "assetBundleName": "effect/fountain.ab", "position": [2, 0, 2]}],
//      "SceneAudioList": [{"name": "Brook", "assetBundleName": "sound/brook.ab", "position": [3, 0, 5],
//                          "configJsonData": {"audioSourceData": {"loop": true, "volume": 1, "maxDistance": 20}}}]}
//
// The pieces in "SceneChunkList" are the main templates of bundles, and can be walked on as a part of the map that
// "sceneName" names. A sound is there where it can be heard, unless its "activeBoundRadius" says otherwise.
//
// And which scene a map is: "config.mapconfig.json" becomes the text "config":
//
//     {"name": "Village", "assetBundleName": "map/village.ab"}
#pragma once

#include "tools/packing/PackedAsset.h"

namespace packing {

// Assets of other kinds stay as they are.
void ConvertSceneData(PackedAsset& asset, const std::string& source);

}  // namespace packing
