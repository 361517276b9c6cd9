// Action graphs (client/action/Action.h), written as JSON. The file "slash.action.json" becomes the text "slash":
//
//     {"#WAIT": 0.5,
//      "Sequence": [
//          {"RunAnimator": {"AnimationID": 12, "AnimationSpeed": 1}},
//          {"Wait": {"waitTime": "#WAIT"}},
//          {"IFCondition": {"IsTrue": "#CAST", "CompareValue": true, "children": [{"HideCreature": {}}]}}]}
//
// Each node is written under the name of its kind, with its settings and variables as members. A variable has either a
// value or the name of a slot, "#NAME" (client/action/ActionDefine.h lists the slots), which is shared by the whole
// graph while it runs. Default values of slots are written beside the root node. An unknown name throws an exception
// with its place in the file.
#pragma once

#include "tools/packing/PackedAsset.h"

namespace packing {

engine::Bytes WriteActionGraph(std::string_view json, const std::string& source);

// Converts the asset if it is an action graph. Leaves all others unchanged.
void ConvertActionGraph(PackedAsset& asset, const std::string& source);

}  // namespace packing
