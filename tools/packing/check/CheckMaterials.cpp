// Checks that the shader of each material has the properties and keywords that the material sets. A misspelt texture
// would leave the surface white. Warns about different shaders with the same name.
#include "engine/core/Log.h"
#include "engine/json/Records.h"
#include "engine/render/MaterialData.h"
#include "engine/render/Shader.h"
#include "tools/packing/check/CheckContent.h"

namespace packing {

using namespace engine;

namespace {

struct Offer {  // what a shader provides for its materials
    std::set<std::string, std::less<>> values, keywords;
    std::string strayIn;  // its file, if the client doesn't load it at start-up
};

Offer OfferOf(const ShaderSource& shader) {
    Offer offer;
    offer.keywords.insert(shader.keywords.begin(), shader.keywords.end());
    for (const ShaderProperty& property : shader.properties) {
        if (property.global) continue;
        offer.values.insert(property.name);
        if (property.kind == PropertyKind::Texture) offer.values.insert(property.name + "_ST");
    }
    return offer;
}

// Returns whether the client loads all shaders of this bundle at start-up.
bool LoadsShaders(const BundleSource& bundle) {
    return std::ranges::any_of(bundle.assets,
                               [](const PackedAsset& each) { return each.type.ends_with("ShaderLoader"); });
}

// Returns the shaders of the content by their names.
std::map<std::string, Offer> ShadersIn(const std::vector<BundleSource>& bundles) {
    std::map<std::string, Offer> shaders;
    std::map<std::string, std::pair<std::string, std::string_view>> files;  // by the shader's name: its place and text
    const bool hasLoader = std::ranges::any_of(bundles, LoadsShaders);      // otherwise, the game's program loads them
    ForEachAsset(bundles, [&](const BundleSource& bundle, const PackedAsset& asset) {
        if (asset.kind != "shader") return;
        const std::string place = PlaceOf(bundle, asset);
        const std::string_view text = AsText(asset.bytes);
        const ShaderSource source = ShaderSource::Parse(text, place);
        const auto other = shaders.find(source.name);
        const bool isLoaded =
            !hasLoader || LoadsShaders(bundle) || (other != shaders.end() && other->second.strayIn.empty());
        Offer& offer = shaders[source.name] = OfferOf(source);
        if (!isLoaded) offer.strayIn = place;
        const auto& [otherPlace, otherText] = files.try_emplace(source.name, place, text).first->second;
        if (otherText != text)
            LogWarning("{} and {} both contain a shader \"{}\", but only the one that is loaded last is used",
                       otherPlace, place, source.name);
    });
    return shaders;
}

void CheckValues(JsonReader& in, const std::string& shader, const Offer& offer) {
    constexpr std::string_view lists[] = {"colors", "floats", "vectors", "textures"};
    in.BeginObject();
    while (in.NextMember()) {
        if (in.key() == "keywords") {
            in.BeginList();
            while (in.NextItem())
                if (const std::string word(in.ReadText()); !offer.keywords.contains(word))
                    in.Fail(fmt::format("the shader {} has no keyword \"{}\",", shader, word));
            continue;
        }
        if (std::ranges::find(lists, in.key()) == std::end(lists) || in.Peek() != JsonReader::Kind::Object) {
            in.Skip();
            continue;
        }
        in.BeginObject();
        while (in.NextMember()) {
            if (!offer.values.contains(in.key()))
                in.Fail(fmt::format("the shader {} has no property \"{}\",", shader, in.key()));
            in.Skip();
        }
    }
}

}  // namespace

void CheckMaterials(const std::vector<BundleSource>& bundles) {
    std::map<std::string, Offer> shaders = ShadersIn(bundles);
    ForEachAsset(bundles, [&](const BundleSource& bundle, const PackedAsset& asset) {
        if (asset.kind != "material") return;
        const std::string place = PlaceOf(bundle, asset);
        const std::string name = ReadJson<MaterialData>(AsText(asset.bytes), place).shader;
        if (const Shader* own = shaders.contains(name) ? nullptr : Shader::Find(name))
            shaders[name] = OfferOf(own->source());
        JsonReader in(AsText(asset.bytes), place);
        if (!shaders.contains(name)) in.Fail(fmt::format("there is no shader \"{}\",", name));
        CheckValues(in, name, shaders[name]);
        if (const std::string stray = std::exchange(shaders[name].strayIn, ""); !stray.empty())
            LogWarning(
                "{}: {} finds this shader only after something else has loaded it. Move it to the bundle with the "
                "ShaderLoader, whose shaders are loaded at start-up",
                stray, place);
    });
}

}  // namespace packing
