/*
 * Fills one mesh that several graphics share, so that one call draws them all. Allot gives each
 * member consecutive ranges of vertices and indices, sizes the mesh's lists to the sums and writes
 * the members. Afterwards Write or WriteColors can renew a single member, as long as HasRoomFor
 * confirms that its corners still fit. These steps share each graphic's place_, which holds its
 * ranges, the number of corners written and the one colour that may fill them. SetLook has to come
 * first, since it creates the mesh.
 */
#include "engine/ui/CanvasBatch.h"

#include <bit>

#include "engine/math/Corners.h"
#include "engine/ui/Graphic.h"

namespace engine {

void CanvasBatch::SetLook(Material& newMaterial, Texture* newTexture) {
    static const int mainTexture = PropertyId("_MainTex");
    // An empty batch holds no texture, so a null one would seem unchanged; the second test makes
    // sure that the property is set at least once.
    if (texture.held() != newTexture || !look.Has(mainTexture)) {
        texture = newTexture;
        look.SetTexture(mainTexture, newTexture);
    }
    if (material.held() != &newMaterial) {
        material = &newMaterial;
        bindings.Clear();
    }
    if (!mesh) {
        mesh = MakeAsset<Mesh>();
        mesh->SetSubMeshCount(1);
        mesh->MarkDynamic();
    }
    // These pointers lead into this very object, so if a batch is copied or moved, SetLook must
    // run again before `draw` is used.
    draw.mesh = mesh.held();
    draw.material = material.held();
    draw.overrides = &look;
    draw.bindings = &bindings;
}

void CanvasBatch::SetClip(const Rect& area) {
    static const int clipRect = PropertyId("_ClipRect");
    // The shader gets two corners instead of a size: an area at 10, 20 that is 100 wide and 50
    // high becomes 10, 20, 110, 70.
    look.SetVector(clipRect, {area.x, area.y, area.xMax(), area.yMax()});
}

void CanvasBatch::Allot() {
    int vertices = 0, indices = 0;
    for (Graphic* graphic : members) {
        Graphic::Place& place = graphic->place_;
        const VertexHelper& corners = graphic->mesh_;
        place.firstVertex = vertices;
        place.firstIndex = indices;
        place.vertexRoom = corners.vertexCount();
        // Rounds down to whole quads: 100 vertices get 166, then 164.
        if (place.hasGrown) place.vertexRoom = (place.vertexRoom * 3 / 2 + 16) & ~3;
        // Six indices for every four vertices, so that quads can fill the whole room: 164 vertices
        // need 246.
        place.indexRoom = std::max(corners.indexCount(), place.vertexRoom / 4 * 6);
        // The range is new, so nothing in it can be relied on. These values make Write renew the
        // triangles and colours and clear all corners beyond the used ones.
        place.quads = false;
        place.written = place.vertexRoom;
        place.paint.reset();
        vertices += place.vertexRoom;
        indices += place.indexRoom;
    }
    Mesh::Lists lists = mesh->Edit();
    lists.positions.resize(size_t(vertices));
    lists.colors.resize(size_t(vertices));
    lists.uvs[0].resize(size_t(vertices));
    const size_t extras = hasExtras ? size_t(vertices) : 0;
    for (size_t set = 1; set < 4; ++set) lists.uvs[set].resize(extras);
    lists.normals.resize(extras);
    lists.tangents.resize(extras);
    lists.indices.resize(size_t(indices));
    mesh->SetPart(0, {0, indices});
    for (Graphic* graphic : members) Write(*graphic);
}

bool CanvasBatch::HasRoomFor(const Graphic& graphic) const {
    const VertexHelper& corners = graphic.mesh_;
    // A graphic that gains or loses extra data doesn't fit either, because the lists for it are
    // filled only if `hasExtras` is set.
    return corners.vertexCount() <= graphic.place_.vertexRoom && corners.indexCount() <= graphic.place_.indexRoom &&
           hasExtras == !corners.extras().empty();
}

// Gives the box around them, too.
static Rect WritePositions(const std::vector<Vec3>& from, const Matrix4& matrix, Vec3* to) {
    const float* m = matrix.data();
    // Without rotation or shear, a scale and an offset are enough, which allows four corners at
    // once. Of 10 corners, 8 go that way and 2 through the last loop.
    const bool upright = m[1] == 0 && m[2] == 0 && m[4] == 0 && m[6] == 0 && m[8] == 0 && m[9] == 0;
    const size_t count = from.size(), quads = upright ? count & ~size_t(3) : 0;
    const Corners scale = Corners::All({m[0], m[5], m[10]}), offset = Corners::All({m[12], m[13], m[14]});
    Corners lowest = Corners::All({1e9f, 1e9f, 0}), highest = Corners::All({-1e9f, -1e9f, 0});
    for (size_t i = 0; i < quads; i += 4) {
        const Corners moved = Corners::From(&from[i]) * scale + offset;
        moved.To(to + i);
        lowest = Min(lowest, moved);
        highest = Max(highest, moved);
    }
    std::array<Vec3, 8> ends;
    lowest.To(&ends[0]);
    highest.To(&ends[4]);
    Vec2 low = ends[0].xy(), high = ends[4].xy();
    for (size_t i = 1; i < 4; ++i) {
        low = Min(low, ends[i].xy());
        high = Max(high, ends[4 + i].xy());
    }
    for (size_t i = quads; i < count; ++i) {
        to[i] = matrix.Point(from[i]);
        low = Min(low, to[i].xy());
        high = Max(high, to[i].xy());
    }
    return Rect::MinMax(low.x, low.y, high.x, high.y);
}

// Doesn't check bounds: the caller must know from Allot or HasRoomFor that the corners fit.
Rect CanvasBatch::Write(Graphic& graphic) {
    Graphic::Place& place = graphic.place_;
    const VertexHelper& corners = graphic.mesh_;
    const size_t first = size_t(place.firstVertex), count = size_t(corners.vertexCount());
    Mesh::Lists lists = mesh->Edit();
    const Rect box = WritePositions(corners.positions(), place.matrix, lists.positions.data() + first);
    // Corners without a use lie in one point, so plain quads need their triangles only once.
    for (size_t i = count; i < size_t(place.written); ++i) lists.positions[first + i] = {};
    place.written = int(count);
    WriteColors(graphic);
    std::copy(corners.uvs().begin(), corners.uvs().end(), lists.uvs[0].begin() + ptrdiff_t(first));
    for (size_t i = 0; hasExtras && i < count; ++i) {
        const VertexHelper::Extra& extra = corners.extras()[i];
        for (size_t set = 1; set < 4; ++set) lists.uvs[set][first + i] = extra.uv[set - 1];
        lists.normals[first + i] = extra.normal;
        lists.tangents[first + i] = extra.tangent;
    }
    // The triangles of quads were written for the whole room, so they stay right when the number
    // of quads changes.
    if (corners.quadsOnly() && place.quads) return box;
    place.quads = corners.quadsOnly();
    int* index = lists.indices.data() + place.firstIndex;
    if (place.quads)
        VertexHelper::WriteQuads(index, place.firstVertex, place.vertexRoom / 4);
    else
        corners.WriteIndices(index, place.firstVertex);
    // Triangles whose corners are all the same vertex draw nothing.
    std::fill(index + (place.quads ? place.vertexRoom / 4 * 6 : corners.indexCount()), index + place.indexRoom,
              place.firstVertex);
    return box;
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
void CanvasBatch::WriteColors(Graphic& graphic) {
    Graphic::Place& place = graphic.place_;
    const std::vector<Color32>& from = graphic.mesh_.colors();
    if (from.empty()) return;
    const Color tint = graphic.tint_.withAlpha(graphic.tint_.a * place.alpha);
    const uint32_t first = std::bit_cast<uint32_t>(from[0]);
    uint32_t others = 0;
    // Collects every bit in which a colour differs from the first, so 0 means that all are equal.
    for (const Color32& color : from) others |= std::bit_cast<uint32_t>(color) ^ first;
    if (others) {
        Color* to = mesh->Edit().colors.data() + place.firstVertex;
        for (size_t i = 0; i < from.size(); ++i) to[i] = Tinted(from[i], tint);
        // Otherwise a return to the former single colour would be mistaken for no change.
        place.paint.reset();
        return;
    }
    const Color paint = Tinted(from[0], tint);
    if (place.paint && std::memcmp(&*place.paint, &paint, sizeof paint) == 0) return;
    place.paint = paint;
    // Fills the spare room too, so a graphic that grows without changing its colour needs no new
    // colours.
    std::fill_n(mesh->Edit().colors.data() + place.firstVertex, place.vertexRoom, paint);
}

}  // namespace engine
