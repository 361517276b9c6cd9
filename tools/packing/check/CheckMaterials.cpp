// A value that the shader doesn't ask for leaves a surface white.
#include "engine/json/Records.h"
#include "engine/render/MaterialData.h"
#include "engine/render/Shader.h"
#include "tools/packing/check/CheckContent.h"

namespace packing {

using namespace engine;

namespace {

using Properties = std::set<std::string, std::less<>>;

Properties PropertiesOf(const ShaderSource& shader) {
    Properties names;
    for (const ShaderProperty& property : shader.properties) {
        if (property.global) continue;
        names.insert(property.name);
        if (property.kind == PropertyKind::Texture) names.insert(property.name + "_ST");
    }
    return names;
}

// By the shaders' own names.
std::map<std::string, Properties> ShadersIn(const std::vector<BundleSource>& bundles) {
    std::map<std::string, Properties> shaders;
    for (const BundleSource& bundle : bundles)
        for (const PackedAsset& asset : bundle.assets) {
            if (asset.kind != "shader") continue;
            const ShaderSource source = ShaderSource::Parse(AsText(asset.bytes), PlaceOf(bundle, asset));
            shaders[source.name] = PropertiesOf(source);
        }
    return shaders;
}

void CheckValues(JsonReader& in, const std::string& shader, const Properties& properties) {
    constexpr std::string_view lists[] = {"colors", "floats", "vectors", "textures"};
    in.BeginObject();
    while (in.NextMember()) {
        if (std::ranges::find(lists, in.key()) == std::end(lists) || in.Peek() != JsonReader::Kind::Object) {
            in.Skip();
            continue;
        }
        in.BeginObject();
        while (in.NextMember()) {
            if (!properties.contains(in.key()))
                in.Fail(fmt::format("\"{}\", which the shader {} hasn't got", in.key(), shader));
            in.Skip();
        }
    }
}

}  // namespace

void CheckMaterials(const std::vector<BundleSource>& bundles) {
    std::map<std::string, Properties> shaders = ShadersIn(bundles);
    for (const BundleSource& bundle : bundles)
        for (const PackedAsset& asset : bundle.assets) {
            if (asset.kind != "material") continue;
            const std::string place = PlaceOf(bundle, asset);
            const std::string name = ReadJson<MaterialData>(AsText(asset.bytes), place).shader;
            if (const Shader* own = shaders.contains(name) ? nullptr : Shader::Find(name))
                shaders[name] = PropertiesOf(own->source());
            JsonReader in(AsText(asset.bytes), place);
            if (!shaders.contains(name)) in.Fail(fmt::format("the shader \"{}\", which isn't there,", name));
            CheckValues(in, name, shaders[name]);
        }
}

}  // namespace packing
