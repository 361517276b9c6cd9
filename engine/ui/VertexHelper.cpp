#include "engine/ui/VertexHelper.h"

#include "engine/core/Lists.h"

namespace engine {

static bool IsUsual(const UIVertex& v) {
    static const UIVertex usual;
    return std::memcmp(&v.normal, &usual.normal, sizeof v.normal) == 0 &&
           std::memcmp(&v.tangent, &usual.tangent, sizeof v.tangent) == 0 &&
           std::memcmp(&v.uv[1], &usual.uv[1], 3 * sizeof(Vec2)) == 0;
}

void VertexHelper::Clear() {
    positions_.clear();
    colors_.clear();
    uvs_.clear();
    extras_.clear();
    indices_.clear();
    quadsOnly_ = true;
}

UIVertex VertexHelper::Vertex(int index) const {
    UIVertex vertex;
    vertex.position = At(positions_, index);
    const size_t i = size_t(index);
    vertex.color = colors_[i];
    vertex.uv[0] = uvs_[i];
    if (!extras_.empty()) {
        vertex.normal = extras_[i].normal;
        vertex.tangent = extras_[i].tangent;
        std::copy(extras_[i].uv.begin(), extras_[i].uv.end(), vertex.uv.begin() + 1);
    }
    return vertex;
}

void VertexHelper::SetVertex(int index, const UIVertex& vertex) {
    At(positions_, index) = vertex.position;
    const size_t i = size_t(index);
    colors_[i] = vertex.color;
    uvs_[i] = vertex.uv[0];
    if (extras_.empty() && IsUsual(vertex)) return;
    extras_.resize(positions_.size());
    extras_[i] = {vertex.normal, vertex.tangent, {vertex.uv[1], vertex.uv[2], vertex.uv[3]}};
}

void VertexHelper::AddVertex(const UIVertex& vertex) {
    SpellOutIndices();
    Append(vertex);
}

void VertexHelper::Append(const UIVertex& vertex) {
    positions_.emplace_back();
    colors_.emplace_back();
    uvs_.emplace_back();
    if (!extras_.empty()) extras_.emplace_back();
    SetVertex(vertexCount() - 1, vertex);
}

void VertexHelper::AddTriangle(int a, int b, int c) {
    SpellOutIndices();
    indices_.insert(indices_.end(), {a, b, c});
}

void VertexHelper::AddQuad(std::span<const UIVertex, 4> corners) {
    const int first = vertexCount();
    for (const UIVertex& corner : corners) Append(corner);
    if (quadsOnly_) return;
    AddTriangle(first, first + 1, first + 2);
    AddTriangle(first + 2, first + 3, first);
}

void VertexHelper::AddQuad(const Rect& place, const Rect& uv, const Color32& color) {
    const size_t first = positions_.size();
    for (const Vec2 corner : {Vec2{0, 0}, Vec2{0, 1}, Vec2{1, 1}, Vec2{1, 0}}) {
        positions_.push_back({place.x + place.width * corner.x, place.y + place.height * corner.y, 0});
        uvs_.push_back(uv.min() + uv.size() * corner);
        colors_.push_back(color);
    }
    if (!extras_.empty()) extras_.resize(positions_.size());
    if (quadsOnly_) return;
    for (size_t corner : {0u, 1u, 2u, 2u, 3u, 0u}) indices_.push_back(int(first + corner));
}

void VertexHelper::AddVertices(std::span<const UIVertex> vertices, std::span<const int> indices) {
    const int first = vertexCount();
    for (const UIVertex& vertex : vertices) AddVertex(vertex);
    SpellOutIndices();
    for (int index : indices) indices_.push_back(first + index);
}

void VertexHelper::GetTriangleStream(std::vector<UIVertex>& stream) const {
    std::vector<int> indices(size_t(indexCount()), 0);
    WriteIndices(indices.data(), 0);
    stream.clear();
    for (int index : indices) stream.push_back(Vertex(index));
}

void VertexHelper::AddTriangleStream(std::span<const UIVertex> stream) {
    for (size_t i = 0; i + 2 < stream.size(); i += 3) {
        const int first = vertexCount();
        for (size_t corner = 0; corner < 3; ++corner) AddVertex(stream[i + corner]);
        AddTriangle(first, first + 1, first + 2);
    }
}

VertexHelper::Quads VertexHelper::ResizeQuads(int count) {
    const size_t corners = size_t(count) * 4;
    positions_.resize(corners);
    colors_.resize(corners);
    uvs_.resize(corners);
    extras_.clear();
    indices_.clear();
    quadsOnly_ = true;
    return {positions_.data(), colors_.data(), uvs_.data()};
}

void VertexHelper::WriteIndices(int* to, int firstVertex) const {
    if (quadsOnly_) return WriteQuads(to, firstVertex, vertexCount() / 4);
    for (int index : indices_) *to++ = firstVertex + index;
}

void VertexHelper::WriteQuads(int* to, int firstVertex, int count) {
    for (int quad = firstVertex; count-- > 0; quad += 4)
        for (int corner : {0, 1, 2, 2, 3, 0}) *to++ = quad + corner;
}

void VertexHelper::SpellOutIndices() {
    if (!quadsOnly_) return;
    indices_.resize(size_t(indexCount()));
    WriteIndices(indices_.data(), 0);
    quadsOnly_ = false;
}

}  // namespace engine
