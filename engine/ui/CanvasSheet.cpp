/*
 * Packs the vertices and indices of many graphics into one shared mesh, where each graphic can be
 * rewritten in place. Allot reserves a range, MakeRoom then sizes the lists, and only after that
 * may Write fill the range. Indices are laid out separately by calling AddTriangles in drawing
 * order and finishing with EndTriangles. Vertices in a block go through `inBlock_` and
 * `alphaInBlock_`, from which Follow computes what the mesh shows. Room that a graphic reserves
 * but doesn't use is filled with triangles that have no area.
 */
#include <bit>

#include "engine/math/Corners.h"
#include "engine/ui/CanvasPicture.h"
#include "engine/ui/Graphic.h"

namespace engine {

// ---- ranges of vertices

void CanvasPicture::Sheet::Clear() {
    vertices_ = freeCorners_ = 0;
    gaps_.clear();
}

void CanvasPicture::Sheet::Allot(const Graphic& graphic, Note& note) {
    const VertexHelper& corners = graphic.mesh_;
    int room = corners.vertexCount();
    // Rounds down to whole quads: a graphic that has grown to 20 vertices gets 20 * 3 / 2 + 16 =
    // 46, so 44.
    if (graphic.place_.hasGrown) room = (room * 3 / 2 + 16) & ~3;
    // A gap is used whole, never split, so one of twice the needed size or more is passed over: 20
    // vertices accept a gap of 20 to 39.
    const auto gap =
        std::ranges::find_if(gaps_, [room](const Gap& each) { return each.room >= room && each.room < room * 2; });
    if (gap != gaps_.end()) {
        note.firstVertex = gap->first;
        room = gap->room;
        // The order of the gaps has no meaning, so the last one can fill the hole in the list.
        freeCorners_ -= room;
        *gap = gaps_.back();
        gaps_.pop_back();
    } else {
        note.firstVertex = vertices_;
        vertices_ += room;
    }
    // `written` starts at the full room, not at the vertex count, so that the first Write also
    // collapses whatever an earlier owner left in the rest of the range.
    note.vertexRoom = note.written = room;
    // Enough for quads that fill the whole range, even if the graphic has fewer now: 44 vertices
    // reserve 66 indices.
    note.indexRoom = std::max(corners.indexCount(), room / 4 * 6);
    note.hasExtras = hasExtras_;
}

void CanvasPicture::Sheet::GiveBack(const Note& note) {
    gaps_.push_back({note.firstVertex, note.vertexRoom});
    freeCorners_ += note.vertexRoom;
}

// Must run between Allot and Write, which indexes the lists without checking their size. Resizing
// keeps the vertices that are already there.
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
    lists.uvs[1].resize(count);  // without extra data, these hold the index of the texture
    for (size_t set = 2; set < 4; ++set) lists.uvs[set].resize(extras);
    lists.normals.resize(extras);
    lists.tangents.resize(extras);
}

// If this is false, the graphic needs a new range; that includes gaining or losing extra data,
// which puts it in the other sheet.
bool CanvasPicture::Sheet::HasRoomFor(const Graphic& graphic, const Note& note) {
    const VertexHelper& corners = graphic.mesh_;
    return corners.vertexCount() <= note.vertexRoom && corners.indexCount() <= note.indexRoom &&
           note.hasExtras == !corners.extras().empty();
}

// ---- vertices

void CanvasPicture::Sheet::Write(const Graphic& graphic, Note& note) {
    const VertexHelper& corners = graphic.mesh_;
    const size_t first = size_t(note.firstVertex), count = size_t(corners.vertexCount());
    Mesh::Lists lists = mesh_->Edit();
    // Unused vertices are moved to one point, so that the triangles of plain quads can stay as they are.
    for (size_t i = count; i < size_t(note.written); ++i) lists.positions[first + i] = inBlock_[first + i] = {};
    note.written = int(count);
    WritePositions(graphic, note);
    WriteColors(graphic, note);
    // Texture coordinates by which the shader recognises plain colours, which have no texture.
    constexpr Vec2 nowhere{-2000, -2000};
    if (note.kind == Plain)
        std::fill_n(lists.uvs[0].begin() + ptrdiff_t(first), count, nowhere);
    else
        std::copy(corners.uvs().begin(), corners.uvs().end(), lists.uvs[0].begin() + ptrdiff_t(first));
    if (!hasExtras_) std::fill_n(lists.uvs[1].begin() + ptrdiff_t(first), count, Vec2{float(note.texture), 0});
    for (size_t i = 0; hasExtras_ && i < count; ++i) {
        const VertexHelper::Extra& extra = corners.extras()[i];
        for (size_t set = 1; set < 4; ++set) lists.uvs[set][first + i] = extra.uv[set - 1];
        lists.normals[first + i] = extra.normal;
        lists.tangents[first + i] = extra.tangent;
    }
    // Before the first AddTriangles there is no place for the indices yet. Quads that stay quads
    // need nothing, because their indices already cover the whole vertex range.
    if (note.firstIndex >= 0 && !(corners.quadsOnly() && note.isQuads)) WriteTriangles(graphic, note);
}

namespace {

// Transforms many vertices.
class Mover {
public:
    explicit Mover(const Matrix4& matrix)
        : matrix_(matrix),
          scale_(Corners::All({matrix.m[0], matrix.m[5], matrix.m[10]})),
          offset_(Corners::All(matrix.position())),
          isUpright_(IsUpright(matrix.m)) {}
    void Move(const Vec3* from, Vec3* to, size_t count) const {
        // The fast path handles four vertices at a time and the loop below takes the rest: of 10
        // vertices, 8 and 2.
        const size_t quads = isUpright_ ? count & ~size_t(3) : 0;
        for (size_t i = 0; i < quads; i += 4) (Corners::From(from + i) * scale_ + offset_).To(to + i);
        for (size_t i = quads; i < count; ++i) to[i] = matrix_.Point(from[i]);
    }

private:
    // True if the matrix only scales and moves. Any rotation or shear needs the full matrix for
    // every vertex.
    static bool IsUpright(const std::array<float, 16>& m) {
        return m[1] == 0 && m[2] == 0 && m[4] == 0 && m[6] == 0 && m[8] == 0 && m[9] == 0;
    }
    // Held by reference, so the matrix must outlive the Mover.
    const Matrix4& matrix_;
    const Corners scale_, offset_;
    const bool isUpright_;
};

}  // namespace

void CanvasPicture::Sheet::WritePositions(const Graphic& graphic, const Note& note) {
    const std::vector<Vec3>& from = graphic.mesh_.positions();
    // In a block, the mesh itself doesn't change here; the new positions appear when Follow runs
    // while the block's `isPlaced` is false.
    std::vector<Vec3>& to = note.block < 0 ? mesh_->Edit().positions : inBlock_;
    Mover(graphic.place_.matrix).Move(from.data(), &to[size_t(note.firstVertex)], from.size());
}

static const std::array<float, 256> shares = [] {
    std::array<float, 256> values{};
    for (size_t i = 0; i < 256; ++i) values[i] = float(i) / 255;
    return values;
}();

static Color Tinted(const Color32& color, const Color& tint) {
    return {shares[color[0]] * tint.r, shares[color[1]] * tint.g, shares[color[2]] * tint.b, shares[color[3]] * tint.a};
}

void CanvasPicture::Sheet::WriteColors(const Graphic& graphic, const Note& note) {
    const std::vector<Color32>& from = graphic.mesh_.colors();
    const size_t first = size_t(note.firstVertex);
    const float alpha = std::max(0.0f, graphic.tint_.a * graphic.place_.alpha);
    // A negative alpha marks letters: 0.5 is stored as -0.5. Alpha is therefore clamped to 0
    // first, and Follow multiplies only by factors that aren't negative, which keeps the sign.
    const Color tint = graphic.tint_.withAlpha(note.kind == Letters ? -alpha : alpha);
    Color* to = mesh_->Edit().colors.data() + first;
    Color shown;
    for (size_t i = 0; i < from.size(); ++i) {
        // Neighbouring vertices often have the same colour, so the tinted one is reused until the
        // source colour changes.
        if (i == 0 || from[i] != from[i - 1]) shown = Tinted(from[i], tint);
        to[i] = shown;
        // Kept without the block's alpha, so that Follow can start from it each time and repeated
        // fades don't multiply up.
        alphaInBlock_[first + i] = shown.a;
    }
}

// Leaves `isPlaced` and `isFaded` as they are, so both sheets can be updated before the caller
// sets them.
void CanvasPicture::Sheet::Follow(std::span<const Block> blocks, const std::vector<Note>& notes) {
    if (!mesh_) return;
    const Mesh::Lists lists = mesh_->Edit();
    const auto follow = [&](const Block& block, const Mover& toCanvas, float alpha, int first, int end) {
        if (first == end) return;
        if (!block.isPlaced)
            toCanvas.Move(inBlock_.data() + first, lists.positions.data() + first, size_t(end - first));
        for (int i = first; i < end && !block.isFaded; ++i)
            lists.colors[size_t(i)].a = alphaInBlock_[size_t(i)] * alpha;
    };
    for (const Block& block : blocks) {
        if (block.isPlaced && block.isFaded) continue;
        const float alpha = std::max(0.0f, block.alpha);  // some easing curves go below 0
        const Mover toCanvas(block.matrix);
        int first = 0, end = 0;  // a range of vertices: adjacent graphics are updated together
        for (size_t i = block.first; i < block.end; ++i) {
            const Note& note = notes[i];
            if (note.look < 0 || note.hasExtras != hasExtras_) continue;
            // Ranges of 0 to 43 and 44 to 63 become one call for 64 vertices. A jump to another
            // place first flushes what was gathered; the call after the loop flushes the last
            // range.
            if (note.firstVertex != end) {
                follow(block, toCanvas, alpha, first, end);
                first = note.firstVertex;
            }
            end = note.firstVertex + note.vertexRoom;
        }
        follow(block, toCanvas, alpha, first, end);
    }
}

// ---- indices

// Appends the graphic's triangles to the list of indices. Plain quads that keep their place in that list aren't written
// again.
void CanvasPicture::Sheet::AddTriangles(const Graphic& graphic, Note& note) {
    // The quads can stay only if the graphic starts at the same index as in the previous order. A
    // new note has -1 here and is always written.
    const bool stays = std::exchange(note.firstIndex, triangles_) == triangles_ && note.isQuads;
    // Advances by the reserved room, not by the present number of indices, so that Write can later
    // replace the triangles without shifting the graphics behind them.
    triangles_ += note.indexRoom;
    if (std::vector<int>& all = mesh_->Edit().indices; all.size() < size_t(triangles_)) all.resize(size_t(triangles_));
    if (!stays || !graphic.mesh_.quadsOnly()) WriteTriangles(graphic, note);
}

// Cuts off indices left over from a longer previous order. AddTriangles only lets the list grow.
void CanvasPicture::Sheet::EndTriangles() {
    if (mesh_) mesh_->Edit().indices.resize(size_t(triangles_));
}

void CanvasPicture::Sheet::WriteTriangles(const Graphic& graphic, Note& note) {
    const VertexHelper& corners = graphic.mesh_;
    int* to = mesh_->Edit().indices.data() + note.firstIndex;
    note.isQuads = corners.quadsOnly();
    // Covers every quad of the range, used or not. Write collapses the unused vertices, so a
    // change in the number of quads needs no new indices.
    if (note.isQuads)
        VertexHelper::WriteQuads(to, note.firstVertex, note.vertexRoom / 4);
    else
        corners.WriteIndices(to, note.firstVertex);
    // Repeating one vertex gives triangles without area: 12 indices in a room of 66 leave 54 to
    // fill.
    std::fill(to + (note.isQuads ? note.vertexRoom / 4 * 6 : corners.indexCount()), to + note.indexRoom,
              note.firstVertex);
}

}  // namespace engine
