#include "engine/ui/text/TextMeshRenderer.h"

#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/InterfaceShaders.h"

namespace engine {

static std::vector<Ref<TextMeshRenderer>>& Waiting() {
    static auto* waiting = new std::vector<Ref<TextMeshRenderer>>;
    return *waiting;
}

Material& TextMeshRenderer::usualMaterial() {
    return InterfaceShaders::distanceTextMaterial();
}

void TextMeshRenderer::SetColor(const Color& color) {
    if (std::memcmp(&color, &color_, sizeof color) == 0) return;
    const bool fades = color.withAlpha(color_.a) == color_;
    color_ = color;
    Note(fades ? Alpha : Shape);
}

void TextMeshRenderer::OnEnable() {
    RectTransform::Of(sceneObject()).AddListener(this);
    StartUsingFonts();
    ForceMeshUpdate();
    Renderer::OnEnable();
}
void TextMeshRenderer::OnDisable() {
    Renderer::OnDisable();
    StopUsingFonts();
    RectTransform::Of(sceneObject()).RemoveListener(this);
}

void TextMeshRenderer::LateUpdate() {
    if (hasAnimations() && AdvanceSprites()) VerticesChanged();
}

// ---- updating texts that have changed

void TextMeshRenderer::Note(Change change) {
    if (change_ == None) Waiting().push_back(this);
    change_ = std::max(change_, change);
}

void TextMeshRenderer::UpdateAll() {
    static std::vector<Ref<TextMeshRenderer>> now;
    now.swap(Waiting());
    for (const Ref<TextMeshRenderer>& text : now) try {
            if (!text) continue;
            if (!text->activeAndEnabled())
                text->change_ = None;  // the text is rebuilt when it is enabled again
            else if (text->change_ == Shape)
                text->ForceMeshUpdate();
            else if (std::exchange(text->change_, None) == Alpha)
                text->WriteColors();
        } catch (const std::exception& e) {
            LogException(e, text ? text->Describe() : "a text");
        }
    now.clear();
}

void TextMeshRenderer::ForceMeshUpdate() {
    change_ = None;
    Build();
    if (!mesh_) mesh_ = MakeAsset<Mesh>();
    WriteShape();
    WriteColors();
    mesh_->RecalculateBounds();
    ShowMaterials();
    Changed();
}

template <class T>
static void Append(std::vector<T>& list, const std::vector<T>& more, int count) {
    list.insert(list.end(), more.begin(), more.begin() + count);
}

void TextMeshRenderer::WriteShape() {
    const Mesh::Lists lists = mesh_->Edit();
    lists.positions.clear();
    lists.normals.clear();
    lists.tangents.clear();
    lists.uvs[0].clear();
    lists.uvs[1].clear();
    lists.indices.clear();
    const int parts = textInfo().materialCount;
    if (mesh_->subMeshCount() != parts) mesh_->SetSubMeshCount(parts);
    for (int i = 0; i < parts; ++i) {
        const TextMeshInfo& info = textInfo().meshInfo[size_t(i)];
        const int first = int(lists.positions.size()), count = info.vertexCount;
        Append(lists.positions, info.vertices, count);
        Append(lists.normals, info.normals, count);
        Append(lists.tangents, info.tangents, count);
        Append(lists.uvs[0], info.uvs0, count);
        Append(lists.uvs[1], info.uvs2, count);
        const SubMesh part{int(lists.indices.size()), count / 4 * 6};
        lists.indices.resize(lists.indices.size() + size_t(part.indexCount));
        VertexHelper::WriteQuads(lists.indices.data() + part.firstIndex, first, count / 4);
        mesh_->SetPart(i, part);
    }
}

// Writes the colours of all vertices, with the text's alpha.
void TextMeshRenderer::WriteColors() {
    std::vector<Color>& colors = mesh_->Edit().colors;
    colors.clear();
    for (int i = 0; i < textInfo().materialCount; ++i) {
        const TextMeshInfo& info = textInfo().meshInfo[size_t(i)];
        for (int corner = 0; corner < info.vertexCount; ++corner) {
            const Color32& own = info.colors32[size_t(corner)];
            colors.push_back(Color::FromBytes(own[0], own[1], own[2], own[3]) * Color::white.withAlpha(color_.a));
        }
    }
}

// Updates the renderer's materials: for each texture of the text, a copy of the text's material that uses this texture.
void TextMeshRenderer::ShowMaterials() {
    const size_t count = size_t(textInfo().materialCount);
    looks_.resize(std::max(looks_.size(), count));
    bool others = std::exchange(shown_, count) != count || sharedMaterial() != looks_[0].get();
    for (size_t i = 0; i < count; ++i) {
        const TextMeshInfo& info = textInfo().meshInfo[i];
        Strong<Material>& look = looks_[i];
        if (!look || look->shader() != info.material->shader()) {
            look = info.material->Copy();
            others = true;
        }
        look->CopyPropertiesFrom(*info.material);
        look->SetTexture("_MainTex", info.texture.get());
    }
    if (others) SetSharedMaterials(Materials(looks_.begin(), looks_.begin() + ptrdiff_t(count)));
}

}  // namespace engine
