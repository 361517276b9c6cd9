// Converts glTF models, as .gltf with separate files or as a single .glb, into assets:
//
//     the model's name   a template: the tree of nodes with renderers, of the scene that the file chooses to show
//     meshes             kind "mesh"; a skinned mesh contains the names and bind poses of its bones
//     materials          kind "material", with the shader Custom/Character/CH_Body for meshes that have a skeleton or
//                        belong to one, Scene/Glass if they are transparent, otherwise Scene/Lit.
//                        "extras": {"shader": "Scene/Fade"} chooses another shader.
//     animations         data assets of class AnimationClip; a clip is repeated if it ends in about the same pose as it
//                        begins with, such as a walk, but not a fall or a sliding door. "extras": {"loop": false}
//                        overrides this.
//     images             kind "texture", if they are embedded and drawn; others are assets of their own
//
// The names of all assets but the template begin with the model's name: the mesh "Body" of Wolf.glb is "Wolf_Body".
//
// glTF is right-handed, its v coordinate runs downwards, and front faces are counter-clockwise. All of this is
// converted here.
#pragma once

#include "tools/packing/PackedAsset.h"

namespace packing {

// Converts a glTF file into assets. `place` is the model's path for messages; the name of the model is taken from it:
// "Wolf" for "actor/wolf.ab/Wolf.glb". `readBeside` returns the contents of a file that the model refers to. Throws
// FormatError if the file is damaged or uses unsupported features.
std::vector<PackedAsset> ReadGltf(engine::ByteView file, const std::string& place,
                                  const std::function<engine::Bytes(const std::string&)>& readBeside);

}  // namespace packing
