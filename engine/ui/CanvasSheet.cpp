#include <bit>

#include "engine/math/Corners.h"
#include "engine/ui/CanvasPicture.h"
#include "engine/ui/Graphic.h"

namespace engine {

// ---- places

void CanvasPicture::Sheet::Allot(const Graphic& graphic, Note& note) {
    const VertexHelper& corners = graphic.mesh_;
    note.firstVertex = vertices_;
    note.vertexRoom = corners.vertexCount();
    if (graphic.place_.hasGrown) note.vertexRoom = (note.vertexRoom * 3 / 2 + 16) & ~3;
    note.indexRoom = std::max(corners.indexCount(), note.vertexRoom / 4 * 6);
    note.written = note.vertexRoom;
    vertices_ += note.vertexRoom;
    indices_ += note.indexRoom;
}

void CanvasPicture::Sheet::MakeRoom() {
    if (!mesh_) {
        if (vertices_ == 0) return;
        mesh_ = MakeAsset<Mesh>();
        mesh_->MarkDynamic();
    }
    Mesh::Lists lists = mesh_->Edit();
    const auto count = size_t(vertices_), extras = hasExtras_ ? count : 0;
    inBlock_.resize(count);
    alphaInBlock_.resize(count);
    lists.positions.resize(count);
    lists.colors.resize(count);
    lists.uvs[0].resize(count);
    for (size_t set = 1; set < 4; ++set) lists.uvs[set].resize(extras);
    lists.normals.resize(extras);
    lists.tangents.resize(extras);
    lists.indices.resize(size_t(indices_));
}

bool CanvasPicture::Sheet::HasRoomFor(const Graphic& graphic, const Note& note) const {
    const VertexHelper& corners = graphic.mesh_;
    return corners.vertexCount() <= note.vertexRoom && corners.indexCount() <= note.indexRoom &&
           hasExtras_ == !corners.extras().empty();
}

// ---- corners

void CanvasPicture::Sheet::Write(const Graphic& graphic, Note& note, const Block* block) {
    const VertexHelper& corners = graphic.mesh_;
    const size_t first = size_t(note.firstVertex), count = size_t(corners.vertexCount());
    Mesh::Lists lists = mesh_->Edit();
    // Corners without a use lie in one point, so plain quads need their triangles only once.
    for (size_t i = count; i < size_t(note.written); ++i) lists.positions[first + i] = inBlock_[first + i] = {};
    note.written = int(count);
    WritePositions(graphic, note, block);
    WriteColors(graphic, note, block);
    std::copy(corners.uvs().begin(), corners.uvs().end(), lists.uvs[0].begin() + ptrdiff_t(first));
    for (size_t i = 0; hasExtras_ && i < count; ++i) {
        const VertexHelper::Extra& extra = corners.extras()[i];
        for (size_t set = 1; set < 4; ++set) lists.uvs[set][first + i] = extra.uv[set - 1];
        lists.normals[first + i] = extra.normal;
        lists.tangents[first + i] = extra.tangent;
    }
    if (note.firstIndex >= 0 && !(corners.quadsOnly() && note.quads)) WriteTriangles(graphic, note);
}

static void Moved(const Vec3* from, Vec3* to, size_t count, const Matrix4& matrix) {
    const float* m = matrix.data();
    const bool upright = m[1] == 0 && m[2] == 0 && m[4] == 0 && m[6] == 0 && m[8] == 0 && m[9] == 0;
    const size_t quads = upright ? count & ~size_t(3) : 0;
    const Corners scale = Corners::All({m[0], m[5], m[10]}), offset = Corners::All({m[12], m[13], m[14]});
    for (size_t i = 0; i < quads; i += 4) (Corners::From(from + i) * scale + offset).To(to + i);
    for (size_t i = quads; i < count; ++i) to[i] = matrix.Point(from[i]);
}

void CanvasPicture::Sheet::WritePositions(const Graphic& graphic, const Note& note, const Block* block) {
    const std::vector<Vec3>& from = graphic.mesh_.positions();
    const size_t first = size_t(note.firstVertex);
    Moved(from.data(), &(block ? inBlock_ : mesh_->Edit().positions)[first], from.size(), graphic.place_.matrix);
    if (block) Place(first, from.size(), block->matrix);
}
void CanvasPicture::Sheet::Place(size_t first, size_t count, const Matrix4& toCanvas) {
    if (count) Moved(&inBlock_[first], &mesh_->Edit().positions[first], count, toCanvas);
}

static const std::array<float, 256> shares = [] {
    std::array<float, 256> values{};
    for (size_t i = 0; i < 256; ++i) values[i] = float(i) / 255;
    return values;
}();

static Color Tinted(const Color32& color, const Color& tint) {
    return {shares[color[0]] * tint.r, shares[color[1]] * tint.g, shares[color[2]] * tint.b, shares[color[3]] * tint.a};
}

void CanvasPicture::Sheet::WriteColors(const Graphic& graphic, const Note& note, const Block* block) {
    const std::vector<Color32>& from = graphic.mesh_.colors();
    const size_t first = size_t(note.firstVertex);
    const Color tint = graphic.tint_.withAlpha(graphic.tint_.a * graphic.place_.alpha);
    Color* to = mesh_->Edit().colors.data() + first;
    Color shown;
    for (size_t i = 0; i < from.size(); ++i) {
        if (i == 0 || from[i] != from[i - 1]) shown = Tinted(from[i], tint);
        to[i] = shown;
        alphaInBlock_[first + i] = shown.a;
    }
    if (block) Fade(first, from.size(), block->alpha);
}
void CanvasPicture::Sheet::Fade(size_t first, size_t count, float alpha) {
    Color* to = count ? mesh_->Edit().colors.data() + first : nullptr;
    for (size_t i = 0; i < count; ++i) to[i].a = alphaInBlock_[first + i] * alpha;
}

// ---- triangles

// Plain quads that keep their place are still written there.
void CanvasPicture::Sheet::AddTriangles(const Graphic& graphic, Note& note) {
    const bool stays = std::exchange(note.firstIndex, triangles_) == triangles_ && note.quads;
    triangles_ += note.indexRoom;
    if (!stays || !graphic.mesh_.quadsOnly()) WriteTriangles(graphic, note);
}

void CanvasPicture::Sheet::WriteTriangles(const Graphic& graphic, Note& note) {
    const VertexHelper& corners = graphic.mesh_;
    int* to = mesh_->Edit().indices.data() + note.firstIndex;
    note.quads = corners.quadsOnly();
    if (note.quads)
        VertexHelper::WriteQuads(to, note.firstVertex, note.vertexRoom / 4);
    else
        corners.WriteIndices(to, note.firstVertex);
    std::fill(to + (note.quads ? note.vertexRoom / 4 * 6 : corners.indexCount()), to + note.indexRoom,
              note.firstVertex);
}

}  // namespace engine
