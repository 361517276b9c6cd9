#include <bit>

#include "engine/math/Corners.h"
#include "engine/ui/CanvasPicture.h"
#include "engine/ui/Graphic.h"

namespace engine {

// ---- places

void CanvasPicture::Sheet::Allot(Graphic& graphic) {
    Graphic::Place& place = graphic.place_;
    const VertexHelper& corners = graphic.mesh_;
    place.firstVertex = vertices_;
    place.firstIndex = -1;
    place.vertexRoom = corners.vertexCount();
    if (place.hasGrown) place.vertexRoom = (place.vertexRoom * 3 / 2 + 16) & ~3;
    place.indexRoom = std::max(corners.indexCount(), place.vertexRoom / 4 * 6);
    place.written = place.vertexRoom;
    place.paint.reset();
    vertices_ += place.vertexRoom;
    indices_ += place.indexRoom;
}

void CanvasPicture::Sheet::MakeRoom() {
    if (!mesh_) {
        if (vertices_ == 0) return;
        mesh_ = MakeAsset<Mesh>();
        mesh_->MarkDynamic();
    }
    Mesh::Lists lists = mesh_->Edit();
    const auto count = size_t(vertices_), extras = hasExtras_ ? count : 0;
    lists.positions.resize(count);
    lists.colors.resize(count);
    lists.uvs[0].resize(count);
    for (size_t set = 1; set < 4; ++set) lists.uvs[set].resize(extras);
    lists.normals.resize(extras);
    lists.tangents.resize(extras);
    lists.indices.resize(size_t(indices_));
}

bool CanvasPicture::Sheet::HasRoomFor(const Graphic& graphic) const {
    const VertexHelper& corners = graphic.mesh_;
    return corners.vertexCount() <= graphic.place_.vertexRoom && corners.indexCount() <= graphic.place_.indexRoom &&
           hasExtras_ == !corners.extras().empty();
}

// ---- corners

static bool HasOneColor(const std::vector<Color32>& colors) {
    uint32_t others = 0;
    for (const Color32& color : colors) others |= std::bit_cast<uint32_t>(color) ^ std::bit_cast<uint32_t>(colors[0]);
    return others == 0;
}

void CanvasPicture::Sheet::Write(Graphic& graphic, Note& note) {
    Graphic::Place& place = graphic.place_;
    const VertexHelper& corners = graphic.mesh_;
    const size_t first = size_t(place.firstVertex), count = size_t(corners.vertexCount());
    Mesh::Lists lists = mesh_->Edit();
    WritePositions(graphic);
    // Corners without a use lie in one point, so plain quads need their triangles only once.
    for (size_t i = count; i < size_t(place.written); ++i) lists.positions[first + i] = {};
    place.written = int(count);
    note.hasOneColor = HasOneColor(corners.colors());
    WriteColors(graphic, note);
    std::copy(corners.uvs().begin(), corners.uvs().end(), lists.uvs[0].begin() + ptrdiff_t(first));
    for (size_t i = 0; hasExtras_ && i < count; ++i) {
        const VertexHelper::Extra& extra = corners.extras()[i];
        for (size_t set = 1; set < 4; ++set) lists.uvs[set][first + i] = extra.uv[set - 1];
        lists.normals[first + i] = extra.normal;
        lists.tangents[first + i] = extra.tangent;
    }
    if (place.firstIndex >= 0 && !(corners.quadsOnly() && place.quads)) WriteTriangles(graphic);
}

void CanvasPicture::Sheet::WritePositions(const Graphic& graphic) {
    const std::vector<Vec3>& from = graphic.mesh_.positions();
    const Matrix4& matrix = graphic.place_.matrix;
    Vec3* to = mesh_->Edit().positions.data() + graphic.place_.firstVertex;
    const float* m = matrix.data();
    const bool upright = m[1] == 0 && m[2] == 0 && m[4] == 0 && m[6] == 0 && m[8] == 0 && m[9] == 0;
    const size_t count = from.size(), quads = upright ? count & ~size_t(3) : 0;
    const Corners scale = Corners::All({m[0], m[5], m[10]}), offset = Corners::All({m[12], m[13], m[14]});
    for (size_t i = 0; i < quads; i += 4) (Corners::From(&from[i]) * scale + offset).To(to + i);
    for (size_t i = quads; i < count; ++i) to[i] = matrix.Point(from[i]);
}

static const std::array<float, 256> shares = [] {
    std::array<float, 256> values{};
    for (size_t i = 0; i < 256; ++i) values[i] = float(i) / 255;
    return values;
}();

static Color Tinted(const Color32& color, const Color& tint) {
    return {shares[color[0]] * tint.r, shares[color[1]] * tint.g, shares[color[2]] * tint.b, shares[color[3]] * tint.a};
}

// Most graphics have one colour and keep it.
void CanvasPicture::Sheet::WriteColors(Graphic& graphic, const Note& note) {
    Graphic::Place& place = graphic.place_;
    const std::vector<Color32>& from = graphic.mesh_.colors();
    if (from.empty()) return;
    const Color tint = graphic.tint_.withAlpha(graphic.tint_.a * place.alpha);
    Color* to = mesh_->Edit().colors.data() + place.firstVertex;
    if (!note.hasOneColor) {
        for (size_t i = 0; i < from.size(); ++i) to[i] = Tinted(from[i], tint);
        place.paint.reset();
        return;
    }
    const Color paint = Tinted(from[0], tint);
    if (place.paint && std::memcmp(&*place.paint, &paint, sizeof paint) == 0) return;
    place.paint = paint;
    std::fill_n(to, place.vertexRoom, paint);
}

// ---- triangles

void CanvasPicture::Sheet::AddTriangles(Graphic& graphic) {
    graphic.place_.firstIndex = triangles_;
    triangles_ += graphic.place_.indexRoom;
    WriteTriangles(graphic);
}

void CanvasPicture::Sheet::WriteTriangles(Graphic& graphic) {
    Graphic::Place& place = graphic.place_;
    const VertexHelper& corners = graphic.mesh_;
    int* to = mesh_->Edit().indices.data() + place.firstIndex;
    place.quads = corners.quadsOnly();
    if (place.quads)
        VertexHelper::WriteQuads(to, place.firstVertex, place.vertexRoom / 4);
    else
        corners.WriteIndices(to, place.firstVertex);
    std::fill(to + (place.quads ? place.vertexRoom / 4 * 6 : corners.indexCount()), to + place.indexRoom,
              place.firstVertex);
}

}  // namespace engine
