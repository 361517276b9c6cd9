// A graphic's picture while it is built: corners, and triangles between them.
//
//     void Badge::OnPopulateMesh(VertexHelper& mesh) {
//         mesh.Clear();
//         mesh.AddQuad(rect(), {0, 0, 1, 1}, color().bytes());
//     }
//
// Pictures begin a quad at the lower left, texts at the upper left; both go on clockwise, with the triangles (0, 1, 2)
// and (2, 3, 0). Mesh effects read and write single corners, or take all triangles as one long stream.
#pragma once

#include "engine/math/Color.h"
#include "engine/math/Shapes.h"

namespace engine {

using Color32 = std::array<uint8_t, 4>;  // red, green, blue, opacity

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

    UIVertex Vertex(int index) const;  // past the end throws
    void SetVertex(int index, const UIVertex& vertex);
    void AddVertex(const UIVertex& vertex);
    void AddTriangle(int a, int b, int c);
    void AddQuad(std::span<const UIVertex, 4> corners);
    // Lower left, upper left, upper right, lower right.
    void AddQuad(const Rect& place, const Rect& uv, const Color32& color);
    void AddVertices(std::span<const UIVertex> vertices, std::span<const int> indices);

    // Three corners for each triangle.
    void GetTriangleStream(std::vector<UIVertex>& stream) const;
    void AddTriangleStream(std::span<const UIVertex> stream);

    // Room for `count` quads of texts and other plain pictures, to be written in place. Everything else is gone.
    struct Quads {
        Vec3* positions;
        Color32* colors;
        Vec2* uvs;
    };
    Quads ResizeQuads(int count);

    // For who draws. Empty where every corner has the usual values.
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
    bool quadsOnly_ = true;  // the indices follow from the corners
};

}  // namespace engine
