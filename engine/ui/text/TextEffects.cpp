#include "engine/ui/text/TextEffects.h"

namespace engine {

void Shadow::SetEffectColor(const Color& color) {
    color_ = color;
    Redraw();
}

std::vector<Vec2> Outline::Offsets() const {
    const Vec2 d = effectDistance();
    return {d, {d.x, -d.y}, {-d.x, d.y}, -d};
}

void Shadow::ModifyMesh(VertexHelper& mesh) {
    if (!activeAndEnabled() || mesh.vertexCount() == 0) return;
    static std::vector<UIVertex> own;
    static std::vector<int> indices;
    own.clear();
    for (int i = 0; i < mesh.vertexCount(); ++i) own.push_back(mesh.Vertex(i));
    const bool quads = mesh.quadsOnly();
    indices.resize(size_t(mesh.indexCount()));
    mesh.WriteIndices(indices.data(), 0);
    mesh.Clear();
    auto add = [&](const std::vector<UIVertex>& copy) {
        if (!quads) return mesh.AddVertices(copy, indices);
        for (size_t i = 0; i + 3 < copy.size(); i += 4) mesh.AddQuad(std::span<const UIVertex, 4>(&copy[i], 4));
    };
    const Color32 color = color_.bytes();
    for (const Vec2& offset : Offsets()) {
        static std::vector<UIVertex> copy;
        copy = own;
        for (UIVertex& vertex : copy) {
            vertex.position += Vec3{offset.x, offset.y, 0};
            vertex.color = {color[0], color[1], color[2], uint8_t(color[3] * vertex.color[3] / 255)};
        }
        add(copy);
    }
    add(own);
}

}  // namespace engine
