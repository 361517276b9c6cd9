// Lists all shaders of its bundle in a ShaderLoader, which loads them at start-up.
#include "tools/packing/fields/ComputedFields.h"

namespace packing {

using namespace engine;
namespace json = boost::json;

void ComputeShaderList(const BundleSource& bundle, PackedAsset& asset) {
    if (!asset.type.ends_with("ShaderLoader")) return;
    json::value document = ParseJson(AsText(asset.bytes), asset.place);
    json::object& fields = document.as_object().begin()->value().as_object();
    if (fields.contains("m_runtimeShaders")) return;
    json::array shaders;
    for (const PackedAsset& each : bundle.assets)
        if (each.kind == "shader") shaders.emplace_back(each.name);
    fields["m_runtimeShaders"] = std::move(shaders);
    asset.bytes = ToBytes(WriteJson(document, JsonStyle::Indented));
}

}  // namespace packing
