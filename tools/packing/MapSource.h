// What belongs to one map, written as JSON beside its other assets. Both become texts of their own form:
//
//     scene_data.scenedata.json   client/scene/SESceneData.h, with rotations in degrees:
//         {"sceneID": 5, "triggetRects": {"1": {"tag": 2, "left": 0, "right": 4, "top": 4, "args": ["Fountain"]}},
//          "SceneAudioList": [{"name": "Brook", "assetBundleName": "sound/brook.ab", "position": [3, 0, 5],
//                              "configJsonData": {"audioSourceData": {"loop": true, "volume": 1, "maxDistance": 20}}}]}
//         A sound is there where it can be heard, unless "activeBoundRadius" says otherwise.
//
//     Meadow.grass.json           the plants of a map, grouped by squares
//         {"square": 10, "height": 1, "plants": [{"position": [3, 0, 5], "rotation": [0, 30, 0], "scale": [1, 1, 1], "type": 2}]}
#pragma once

#include "tools/packing/PackedAsset.h"

namespace packing {

// Turns an asset of one of these kinds into a text; others stay as they are.
void ConvertMapSource(PackedAsset& asset, const std::string& source);

}  // namespace packing
