// Models in glTF, as .gltf with its files beside it or as one .glb, turned into assets:
//
//     the model's name   a template: the tree of nodes with renderers
//     meshes             kind "mesh"; one that hangs on bones carries their names and poses
//     materials          kind "material"; "extras": {"shader": "Scene/Glass"} chooses another shader
//     animations         data assets of class AnimationClip; "extras": {"loop": false} for those that play once
//     pictures           kind "texture", when they lie inside the file; others are assets of their own
//
// All but the template carry the model's name before their own: the mesh "Body" of Wolf.glb is "Wolf_Body".
//
// glTF is right-handed with v running down and counter-clockwise fronts. All of that is turned here, once.
#pragma once

#include "tools/packing/PackedAsset.h"

namespace packing {

// `place` is the model's path, as messages name it: "actor/wolf.ab/Wolf.glb" is the model "Wolf". `readBeside` gives the
// files that it names. Throws FormatError for what is damaged or not supported.
std::vector<PackedAsset> ReadGltf(engine::ByteView file, const std::string& place,
                                  const std::function<engine::Bytes(const std::string&)>& readBeside);

}  // namespace packing
