// The mesh of a graphic while it is built: vertices and triangles.
//
//     void Badge::OnPopulateMesh(VertexHelper& mesh) {
//         mesh.Clear();
//         mesh.AddQuad(rect(), {0, 0, 1, 1}, color().bytes());
//     }
//
// Quads of images start at the lower left corner, those of texts at the upper left one. Both continue clockwise and
// consist of the triangles (0, 1, 2) and (2, 3, 0). Mesh effects can read and write single vertices, or take all
// triangles as one list.
#pragma once

#include "engine/math/Color.h"
#include "engine/math/Shapes.h"

namespace engine {

using Color32 = std::array<uint8_t, 4>;  // RGBA

struct UIVertex {
    Vec3 position, normal{0, 0, -1};
    Vec4 tangent{1, 0, 0, -1};
    Color32 color{255, 255, 255, 255};
    std::array<Vec2, 4> uv{};
};

class VertexHelper {
public:
    void Clear();
    int vertexCount() const { return int(positions_.size()); }
    int indexCount() const { return quadsOnly_ ? vertexCount() / 4 * 6 : int(indices_.size()); }

    UIVertex Vertex(int index) const;  // throws if there is no such vertex
    void SetVertex(int index, const UIVertex& vertex);
    void AddVertex(const UIVertex& vertex);
    void AddTriangle(int a, int b, int c);
    void AddQuad(std::span<const UIVertex, 4> corners);
    // The corners are added in the order lower left, upper left, upper right, lower right.
    void AddQuad(const Rect& place, const Rect& uv, const Color32& color);
    void AddVertices(std::span<const UIVertex> vertices, std::span<const int> indices);

    // Read and write all triangles as a list with three vertices for each.
    void GetTriangleStream(std::vector<UIVertex>& stream) const;
    void AddTriangleStream(std::span<const UIVertex> stream);

    // ResizeQuads changes the mesh to `count` quads without extra data, and returns pointers through which the caller
    // writes their vertices. Quads that existed before keep their values.
    struct Quads {
        Vec3* positions;
        Color32* colors;
        Vec2* uvs;
    };
    Quads ResizeQuads(int count);

    // Additional values of a vertex. `extras()` is empty if all vertices have these default values.
    struct Extra {
        Vec3 normal{0, 0, -1};
        Vec4 tangent{1, 0, 0, -1};
        std::array<Vec2, 3> uv{};
    };
    const std::vector<Vec3>& positions() const { return positions_; }
    const std::vector<Color32>& colors() const { return colors_; }
    const std::vector<Vec2>& uvs() const { return uvs_; }
    const std::vector<Extra>& extras() const { return extras_; }
    bool quadsOnly() const { return quadsOnly_; }
    void WriteIndices(int* to, int firstVertex) const;
    static void WriteQuads(int* to, int firstVertex, int count);

private:
    void Append(const UIVertex& vertex);
    void SpellOutIndices();

    std::vector<Vec3> positions_;
    std::vector<Color32> colors_;
    std::vector<Vec2> uvs_;
    std::vector<Extra> extras_;
    std::vector<int> indices_;
    bool quadsOnly_ = true;  // the indices follow from the order of the vertices
};

}  // namespace engine
