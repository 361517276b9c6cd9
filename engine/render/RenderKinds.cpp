#include "engine/render/RenderKinds.h"
#include "engine/render/Lightmaps.h"

#include "engine/content/MeshData.h"
#include "engine/content/SceneFile.h"
#include "engine/content/TreeReader.h"
#include "engine/core/Log.h"
#include "engine/render/Astc.h"
#include "engine/render/Material.h"
#include "engine/render/MaterialData.h"
#include "engine/render/Mesh.h"
#include "engine/render/RenderSettings.h"

namespace engine {
namespace {

void PrepareTexture(AssetFile& file, bool drawsAstc) {
    Image image;
    if (const auto packed = AstcPicture::Read(file.bytes); packed && drawsAstc) {
        image.width = packed->form.width;
        image.height = packed->form.height;
    } else {
        image = DecodeImage(file.bytes, file.name);
        image.AddMipmaps();
    }
    file.prepared = std::move(image);
}

Strong<Material> MakeMaterial(AssetFile& file) {
    MaterialData data;
    AssetReferences references(file);
    JsonReader in(file.text(), file.name);
    ReadJson(in, TypeOf<MaterialData>(), &data, &references);
    Shader* shader = Shader::Find(data.shader);
    if (!shader) LogWarning("material {} needs the shader \"{}\", which doesn't exist", file.name, data.shader);
    Strong<Material> material = MakeAsset<Material>(shader);
    material->SetName(file.name);  // the constructor has named the material after its shader
    for (auto& [name, color] : data.colors) material->SetColor(name, color);
    for (auto& [name, value] : data.floats) material->SetFloat(name, value);
    for (auto& [name, value] : data.vectors) material->SetVector(name, value);
    for (auto& [name, texture] : data.textures) material->SetTexture(name, texture.get());
    for (const std::string& keyword : data.keywords) material->EnableKeyword(keyword);
    if (data.queue >= 0) material->SetQueue(data.queue);
    return material;
}

}  // namespace

void AddRenderKinds(bool drawsAstc) {
    AssetKinds::Add<Texture>(
        "texture", [drawsAstc](AssetFile& file) { PrepareTexture(file, drawsAstc); },
        [](AssetFile& file) {
            return Texture::From(std::move(std::any_cast<Image&>(file.prepared)), std::move(file.bytes),
                                 file.readAgain);
        });
    AssetKinds::Add<Mesh>(
        "mesh", [](AssetFile& file) { file.prepared = MeshData::Read(file.bytes, file.name); },
        [](AssetFile& file) { return Mesh::From(std::move(std::any_cast<MeshData&>(file.prepared))); });
    AssetKinds::Add<Shader>("shader", [](AssetFile& file) { return Shader::From(file.text(), file.name); });
    AssetKinds::Add<Material>("material", MakeMaterial);
    SceneFile::AddPart<RenderSettings>("render", &RenderSettings::Of);
    SceneFile::AddPart<SceneLightmaps>("lightmaps", &SceneLightmaps::Of, &SceneLightmaps::Place);
}

}  // namespace engine
