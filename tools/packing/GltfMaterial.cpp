#include "tools/packing/GltfMaterial.h"

#include "engine/core/Log.h"
#include "tools/packing/GltfSpace.h"

namespace packing {

using namespace engine;
namespace json = boost::json;

static std::string ShaderOf(const json::object& material, bool isOnFigure) {
    const json::object* extras = ObjectOf(material, "extras");
    if (std::string chosen = extras ? TextOf(*extras, "shader") : ""; !chosen.empty()) return chosen;
    if (TextOf(material, "alphaMode") == "BLEND") return "Scene/Glass";
    // Scenery is darkened by the round shadows below characters, which would cover the characters themselves, too.
    return isOnFigure ? "Custom/Character/CH_Body" : "Scene/Lit";
}

static const json::object* TransformOf(const json::object& texture) {
    const json::object* extensions = ObjectOf(texture, "extensions");
    return extensions ? ObjectOf(*extensions, "KHR_texture_transform") : nullptr;
}

int64_t UvSetOf(const json::object& material) {
    const json::object* surface = ObjectOf(material, "pbrMetallicRoughness");
    const json::object* texture = surface ? ObjectOf(*surface, "baseColorTexture") : nullptr;
    if (!texture) return 0;
    const json::object* change = TransformOf(*texture);
    return IntOf(change && change->contains("texCoord") ? *change : *texture, "texCoord", 0);
}

// Returns the scale and offset with which a texture is repeated on the surface, or nothing if it covers the surface
// once.
static std::optional<json::array> TilingOf(const GltfFile& file, const json::object& material,
                                           const json::object& texture) {
    const json::object* change = TransformOf(texture);
    if (!change) return std::nullopt;
    if (NumberOf(*change, "rotation", 0) != 0)
        LogWarning("{}: the material \"{}\" rotates its texture, which the game can't show", file.place(),
                   TextOf(material, "name"));
    const std::vector<float> scale = NumbersOf(*change, "scale", {1, 1}), offset = NumbersOf(*change, "offset", {0, 0});
    // The v coordinate runs downwards in glTF and upwards in the engine.
    return ToJson({scale[0], scale[1], offset[0], 1 - scale[1] - offset[1]});
}

json::object ConvertMaterial(const GltfFile& file, const json::object& material, bool isOnFigure,
                             const std::function<std::string(const json::object& texture)>& nameOf) {
    json::object made{{"shader", ShaderOf(material, isOnFigure)}}, floats;
    if (const json::object* surface = ObjectOf(material, "pbrMetallicRoughness")) {
        const std::vector<float> factor = NumbersOf(*surface, "baseColorFactor", {1, 1, 1, 1});
        const Color color = FromLinear({factor[0], factor[1], factor[2], factor[3]});
        made["colors"] = json::object{{"_Color", ToJson({color.r, color.g, color.b, color.a})}};
        if (const json::object* texture = ObjectOf(*surface, "baseColorTexture")) {
            made["textures"] = json::object{{"_MainTex", nameOf(*texture)}};
            if (auto tiling = TilingOf(file, material, *texture))
                made["vectors"] = json::object{{"_MainTex_ST", *tiling}};
        }
    }
    if (NumbersOf(material, "emissiveFactor", {0, 0, 0}) != std::vector<float>{0, 0, 0})
        LogWarning("{}: the material \"{}\" gives light of its own, which the game can't show", file.place(),
                   TextOf(material, "name"));
    if (TextOf(material, "alphaMode") == "MASK") {
        made["keywords"] = json::array{"_CUTOUT"};
        floats["_Cutoff"] = NumberOf(material, "alphaCutoff", 0.5);
    }
    if (const json::value* both = material.if_contains("doubleSided"); both && both->is_bool() && both->get_bool())
        floats["_Cull"] = 0.0;
    if (!floats.empty()) made["floats"] = floats;
    return made;
}

}  // namespace packing
