// Action graphs (client/action/Action.h), written as JSON. The file "slash.action.json" becomes the text "slash":
//
//     {"#WAIT": 0.5,
//      "Sequence": [
//          {"RunAnimator": {"AnimationID": 12, "AnimationSpeed": 1}},
//          {"Wait": {"waitTime": "#WAIT"}},
//          {"IFCondition": {"IsTrue": "#CAST", "CompareValue": true, "children": [{"HideCreature": {}}]}}]}
//
// Nodes are named by their kinds, and what stands in them by the fields of their classes. A variable is a slot of the
// run, "#NAME" (client/action/ActionDefine.h lists them), or a value of the node's own. A default value of a slot stands
// beside the first node. What nobody knows is refused with its place.
#pragma once

#include "tools/packing/PackedAsset.h"

namespace packing {

engine::Bytes WriteActionGraph(std::string_view json, const std::string& source);

// Assets of other kinds stay as they are.
void ConvertActionGraph(PackedAsset& asset, const std::string& source);

}  // namespace packing
