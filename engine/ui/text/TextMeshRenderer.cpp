#include "engine/ui/text/TextMeshRenderer.h"

#include "engine/core/SceneObject.h"
#include "engine/ui/InterfaceShaders.h"

namespace engine {

Material& TextMeshRenderer::usualMaterial() {
    return InterfaceShaders::distanceTextMaterial();
}

void TextMeshRenderer::SetColor(const Color& color) {
    color_ = color;
    NoteVertices();
}

void TextMeshRenderer::OnEnable() {
    RectTransform::Of(sceneObject()).AddListener(this);
    Font::textureRebuilt.AddUnique({this, &TextMeshRenderer::FontTextureRebuilt});
    ForceMeshUpdate();
    Renderer::OnEnable();
}
void TextMeshRenderer::OnDisable() {
    Renderer::OnDisable();
    Font::textureRebuilt.Remove({this, &TextMeshRenderer::FontTextureRebuilt});
    RectTransform::Of(sceneObject()).RemoveListener(this);
}

void TextMeshRenderer::LateUpdate() {
    if (dirty_ || (hasAnimations() && AdvanceSprites())) ForceMeshUpdate();
}

void TextMeshRenderer::ForceMeshUpdate() {
    dirty_ = false;
    Build();
    if (!mesh_) mesh_ = MakeAsset<Mesh>();
    std::vector<Vec3> positions, normals;
    std::vector<Vec4> tangents;
    std::vector<Color> colors;
    std::vector<Vec2> uvs, uvs2;
    std::vector<int> indices;
    std::vector<SubMesh> subMeshes;
    Materials materials;
    for (int i = 0; i < textInfo().materialCount; ++i) {
        const TextMeshInfo& info = textInfo().meshInfo[size_t(i)];
        const int first = int(positions.size()), count = info.vertexCount;
        positions.insert(positions.end(), info.vertices.begin(), info.vertices.begin() + count);
        normals.insert(normals.end(), info.normals.begin(), info.normals.begin() + count);
        tangents.insert(tangents.end(), info.tangents.begin(), info.tangents.begin() + count);
        uvs.insert(uvs.end(), info.uvs0.begin(), info.uvs0.begin() + count);
        uvs2.insert(uvs2.end(), info.uvs2.begin(), info.uvs2.begin() + count);
        for (int corner = 0; corner < count; ++corner) {
            const Color32& color = info.colors32[size_t(corner)];
            colors.push_back(Color::FromBytes(color[0], color[1], color[2], color[3]));
        }
        subMeshes.push_back({int(indices.size()), count / 4 * 6});
        indices.resize(indices.size() + size_t(count / 4 * 6));
        VertexHelper::WriteQuads(indices.data() + subMeshes.back().firstIndex, first, count / 4);
        // Textures go with the material here, so each needs its own.
        if (size_t(i) >= looks_.size()) looks_.emplace_back();
        Strong<Material>& look = looks_[size_t(i)];
        if (!look || look->shader() != info.material->shader()) look = info.material->Copy();
        look->CopyPropertiesFrom(*info.material);
        look->SetTexture("_MainTex", info.texture.get());
        materials.push_back(look);
    }
    mesh_->SetPositions(std::move(positions));
    mesh_->SetNormals(std::move(normals));
    mesh_->SetTangents(std::move(tangents));
    mesh_->SetColors(std::move(colors));
    mesh_->SetUvs(0, std::move(uvs));
    mesh_->SetUvs(1, std::move(uvs2));
    mesh_->SetIndices(std::move(indices), std::move(subMeshes));
    SetSharedMaterials(std::move(materials));
    Changed();
}

}  // namespace engine
