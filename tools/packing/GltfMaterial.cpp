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

namespace {

const json::object* ExtensionOf(const json::object& object, std::string_view name) {
    const json::object* extensions = ObjectOf(object, "extensions");
    return extensions ? ObjectOf(*extensions, name) : nullptr;
}

// The part of a material that contains its colour and its texture, and the names of these two members.
struct Surface {
    const json::object* values = nullptr;
    const char *color = "baseColorFactor", *texture = "baseColorTexture";
};

// Many models that are offered for download only have the values of an older extension. If a material has both, the
// extension is used only where it has more to show: it stores the colour of metals in their highlights, which the game
// doesn't draw.
Surface SurfaceOf(const json::object& material) {
    const Surface usual{ObjectOf(material, "pbrMetallicRoughness")},
        older{ExtensionOf(material, "KHR_materials_pbrSpecularGlossiness"), "diffuseFactor", "diffuseTexture"};
    const auto detail = [](const Surface& each) {
        return !each.values ? 0 : each.values->contains(each.texture) ? 2 : int(each.values->contains(each.color));
    };
    return detail(older) > detail(usual) ? older : usual;
}

// Returns the reference to the texture that is drawn, or null.
const json::object* TextureOf(const json::object& material) {
    const Surface surface = SurfaceOf(material);
    return surface.values ? ObjectOf(*surface.values, surface.texture) : nullptr;
}

const json::object* TransformOf(const json::object& texture) {
    return ExtensionOf(texture, "KHR_texture_transform");
}

// Returns the scale and offset with which a texture is repeated on the surface.
Vec4 TilingOf(const json::object& texture) {
    const json::object* change = TransformOf(texture);
    if (!change) return {1, 1, 0, 0};
    const std::vector<float> scale = NumbersOf(*change, "scale", {1, 1}), offset = NumbersOf(*change, "offset", {0, 0});
    // The v coordinate runs downwards in glTF and upwards in the engine.
    return {scale[0], scale[1], offset[0], 1 - scale[1] - offset[1]};
}

constexpr int64_t unfiltered = 9728, clamped = 33071, mirrored = 33648;  // values of samplers

// Returns whether the texture's sampler has this value.
bool HasSampling(const GltfFile& file, const json::object& texture, std::string_view setting, int64_t value) {
    const json::array& samplers = file.List("samplers");
    const auto index = size_t(IntOf(file.Item("textures", IntOf(texture, "index")), "sampler"));
    const json::object* sampler = index < samplers.size() ? samplers[index].if_object() : nullptr;
    const json::value* own = sampler ? sampler->if_contains(setting) : nullptr;
    return own && *own == json::value(value);
}

}  // namespace

int64_t UvSetOf(const json::object& material) {
    const json::object* texture = TextureOf(material);
    if (!texture) return 0;
    const json::object* change = TransformOf(*texture);
    return IntOf(change && change->contains("texCoord") ? *change : *texture, "texCoord", 0);
}

bool IsRepeatedWrongly(const GltfFile& file, const json::object& material, std::span<const Vec2> uvs) {
    const json::object* texture = TextureOf(material);
    if (!texture) return false;
    const auto ends = [&](std::string_view direction) {
        return HasSampling(file, *texture, direction, clamped) || HasSampling(file, *texture, direction, mirrored);
    };
    const bool endsAtSides = ends("wrapS"), endsAtTop = ends("wrapT");
    const Vec4 tiling = TilingOf(*texture);
    const auto isOutside = [](float place) { return std::fabs(place - 0.5f) > 0.51f; };  // programs write 1.0001, too
    return std::ranges::any_of(uvs, [&](const Vec2& uv) {
        return (endsAtSides && isOutside(uv.x * tiling.x + tiling.z)) ||
               (endsAtTop && isOutside(uv.y * tiling.y + tiling.w));
    });
}

json::object ConvertMaterial(const GltfFile& file, const json::object& material, bool isOnFigure,
                             const std::function<std::string(const json::object& texture)>& nameOf) {
    json::object made{{"shader", ShaderOf(material, isOnFigure)}}, floats;
    const auto warn = [&](std::string_view what) {
        LogWarning("{}: the material \"{}\" {}, which the game can't show", file.place(), TextOf(material, "name"),
                   what);
    };
    if (const Surface surface = SurfaceOf(material); surface.values) {
        const std::vector<float> factor = NumbersOf(*surface.values, surface.color, {1, 1, 1, 1});
        const Color color = FromLinear({factor[0], factor[1], factor[2], factor[3]});
        made["colors"] = json::object{{"_Color", ToJson({color.r, color.g, color.b, color.a})}};
    }
    if (const json::object* texture = TextureOf(material)) {
        made["textures"] = json::object{{"_MainTex", nameOf(*texture)}};
        if (HasSampling(file, *texture, "magFilter", unfiltered)) warn("has a texture with sharp pixels");
        if (const json::object* change = TransformOf(*texture)) {
            if (NumberOf(*change, "rotation", 0) != 0) warn("rotates its texture");
            const Vec4 tiling = TilingOf(*texture);
            made["vectors"] = json::object{{"_MainTex_ST", ToJson({tiling.x, tiling.y, tiling.z, tiling.w})}};
        }
    }
    if (NumbersOf(material, "emissiveFactor", {0, 0, 0}) != std::vector<float>{0, 0, 0}) warn("gives light of its own");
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
