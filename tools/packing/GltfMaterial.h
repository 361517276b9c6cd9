// Converts a glTF material to the content of a material asset.
#pragma once

#include "tools/packing/GltfFile.h"

namespace packing {

// `isOnFigure` tells whether the material belongs to something with a skeleton. `nameOf` returns the name of the
// texture asset for a reference to one of the file's textures.
boost::json::object ConvertMaterial(const GltfFile& file, const boost::json::object& material, bool isOnFigure,
                                    const std::function<std::string(const boost::json::object& texture)>& nameOf);

// Returns the number of the texture coordinates with which the material's texture is drawn: 1 for "TEXCOORD_1".
int64_t UvSetOf(const boost::json::object& material);

// Returns whether the material's texture ends or is mirrored at its own edges, but would simply be repeated by the game
// on a surface with these texture coordinates.
bool IsRepeatedWrongly(const GltfFile& file, const boost::json::object& material, std::span<const engine::Vec2> uvs);

}  // namespace packing
