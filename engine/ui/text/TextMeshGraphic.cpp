#include "engine/ui/text/TextMeshGraphic.h"

#include "engine/core/SceneObject.h"
#include "engine/ui/InterfaceShaders.h"

namespace engine {

Material& TextMeshGraphic::usualMaterial() {
    return InterfaceShaders::distanceTextMaterial();
}

void TextMeshGraphic::OnEnable() {
    Graphic::OnEnable();
    StartUsingFonts();
}
void TextMeshGraphic::OnDisable() {
    ShowParts(0);
    StopUsingFonts();
    Graphic::OnDisable();
}
void TextMeshGraphic::LateUpdate() {
    if (hasAnimations() && AdvanceSprites()) SetVerticesDirty();
}

static void Fill(const TextMeshInfo& from, VertexHelper& to) {
    if (!from.hasNormals) {
        const VertexHelper::Quads quads = to.ResizeQuads(from.vertexCount / 4);
        std::copy_n(from.vertices.begin(), from.vertexCount, quads.positions);
        std::copy_n(from.colors32.begin(), from.vertexCount, quads.colors);
        std::copy_n(from.uvs0.begin(), from.vertexCount, quads.uvs);
        return;
    }
    to.Clear();
    for (size_t i = 0; i < size_t(from.vertexCount); i += 4) {
        std::array<UIVertex, 4> corners;
        for (size_t corner = 0; corner < 4; ++corner) {
            const size_t at = i + corner;
            corners[corner] = {from.vertices[at],
                               from.normals[at],
                               from.tangents[at],
                               from.colors32[at],
                               {from.uvs0[at], from.uvs2[at]}};
        }
        to.AddQuad(std::span<const UIVertex, 4>(corners));
    }
}

void TextMeshGraphic::OnPopulateMesh(VertexHelper& mesh) {
    Build();
    Fill(textInfo().meshInfo[0], mesh);
    ShowParts(size_t(textInfo().materialCount) - 1);
}

void TextMeshGraphic::ShowParts(size_t count) {
    std::vector<TextMeshPart*> parts;
    for (Transform* child : transform().children())
        if (auto* part = child->GetComponent<TextMeshPart>()) parts.push_back(part);
    while (parts.size() < count) {
        TextMeshPart& part = SceneObject::Create("Pictures", &transform()).AddComponent<TextMeshPart>();
        part.raycastTarget = false;
        part.rectTransform().Fill();
        parts.push_back(&part);
    }
    for (size_t i = 0; i < parts.size(); ++i) {
        TextMeshPart& part = *parts[i];
        if (i < count) {
            const TextMeshInfo& info = textInfo().meshInfo[i + 1];
            Fill(info, part.content);
            if (part.look.held() != info.material.held() || part.picture.held() != info.texture.held())
                part.SetMaterialDirty();
            part.look = info.material;
            part.picture = info.texture;
            part.rectTransform().SetPivot(rectTransform().pivot());
        } else if (part.content.vertexCount() == 0) {
            continue;
        } else {
            part.content.Clear();
        }
        part.SetVerticesDirty();
    }
}

}  // namespace engine
