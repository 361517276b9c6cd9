#include "client/ui/display/MirrorUVImage.h"
#include "engine/core/SceneObject.h"

namespace client {

namespace {
// The corners of a simple image, and points between them.
struct Corners {
    explicit Corners(const VertexHelper& mesh)
        : lowerLeft(mesh.Vertex(0)), upperLeft(mesh.Vertex(1)), upperRight(mesh.Vertex(2)), lowerRight(mesh.Vertex(3)) {
        half = {(upperRight.position.x - lowerLeft.position.x) / 2, (upperRight.position.y - lowerLeft.position.y) / 2};
        low = lowerLeft.uv[0];
        high = upperRight.uv[0];
    }
    static UIVertex At(UIVertex corner, const Vec2& moved, const Vec2& uv) {
        corner.position += Vec3{moved.x, moved.y, 0};
        corner.uv[0] = uv;
        return corner;
    }
    UIVertex lowerLeft, upperLeft, upperRight, lowerRight;
    Vec2 half, low, high;
};
}  // namespace

void MirrorUVImage::ModifyMesh(VertexHelper& mesh) {
    const UIImage* image = GetComponent<UIImage>();
    if (!image || !image->activeSprite()) return;
    if (image->imageType() == ImageType::Simple && mesh.vertexCount() == 4) OnSimpleSprite(mesh);
    if (image->imageType() == ImageType::Sliced && mesh.vertexCount() == 36)
        OnSliceSprite(mesh, image->activeSprite()->border());
}

void MirrorUVImage::OnSimpleSprite(VertexHelper& mesh) const {
    const Corners c(mesh);
    const float o = uvOffset;
    const auto [uMin, vMin] = c.low;
    const auto [uMax, vMax] = c.high;
    mesh.Clear();
    if (horizontal) {
        constexpr int triangles[] = {0, 1, 2, 2, 3, 0, 3, 2, 4, 4, 5, 3};
        const float edge = flip ? uMax : uMin, seam = flip ? uMin - o : uMax - o;
        const UIVertex vertices[] = {Corners::At(c.lowerLeft, {}, {edge, vMin}),
                                     Corners::At(c.upperLeft, {}, {edge, vMax}),
                                     Corners::At(c.upperLeft, {c.half.x, 0}, {seam, vMax}),
                                     Corners::At(c.lowerLeft, {c.half.x, 0}, {seam, vMin}),
                                     Corners::At(c.upperRight, {}, {edge, vMax}),
                                     Corners::At(c.lowerRight, {}, {edge, vMin})};
        return mesh.AddVertices(vertices, triangles);
    }
    constexpr int triangles[] = {0, 1, 2, 2, 3, 0, 4, 0, 3, 3, 5, 4};
    const float edge = flip ? vMin : vMax, seam = flip ? vMax - o : vMin + o, right = flip ? uMax : uMax - o;
    const UIVertex vertices[] = {Corners::At(c.lowerLeft, {0, c.half.y}, {uMin, seam}),
                                 Corners::At(c.upperLeft, {}, {uMin, edge}),
                                 Corners::At(c.upperRight, {}, {right, edge}),
                                 Corners::At(c.lowerRight, {0, c.half.y}, {right, seam}),
                                 Corners::At(c.lowerLeft, {}, {uMin, edge}),
                                 Corners::At(c.lowerRight, {}, {right, edge})};
    mesh.AddVertices(vertices, triangles);
}

// Copies the texture coordinates of one side to the opposite one. The mesh has four vertices per part; parts are
// ordered by column from the left, from bottom to top.
void MirrorUVImage::OnSliceSprite(VertexHelper& mesh, const Vec4& border) const {
    struct Change {
        int from, to;
        bool isMoved;
    };
    static constexpr Change acrossLeft[] = {{4, 31, false}, {5, 30, false}, {7, 28, true},
                                            {6, 29, true},  {16, 19, true}, {17, 18, true}},
                            downTop[] = {{21, 12, false}, {22, 15, false}, {20, 13, true},
                                         {23, 14, true},  {17, 16, true},  {18, 19, true}};
    const Vec3 moved = horizontal ? Vec3{-border.x, 0, 0} : Vec3{0, border.w, 0};
    for (const Change& change : horizontal ? acrossLeft : downTop) {
        UIVertex vertex = mesh.Vertex(change.to);
        vertex.uv[0] = mesh.Vertex(change.from).uv[0];
        if (change.isMoved) vertex.position += moved;
        mesh.SetVertex(change.to, vertex);
    }
}

void QuadUVImage::ModifyMesh(VertexHelper& mesh) {
    const UIImage* image = GetComponent<UIImage>();
    if (!generated || !image || !image->activeSprite() || image->imageType() != ImageType::Simple ||
        mesh.vertexCount() != 4)
        return;
    constexpr int triangles[] = {0, 1, 2, 2, 3, 0, 3, 2, 4, 4, 5, 3, 6, 0, 3, 3, 7, 6, 7, 3, 5, 5, 8, 7};
    const Corners c(mesh);
    const Vec2 half = c.half;
    const float left = c.low.x, seamX = c.high.x - uvOffsetX, top = c.high.y, seamY = c.low.y + uvOffsetY;
    const UIVertex vertices[] = {Corners::At(c.lowerLeft, {0, half.y}, {left, seamY}),
                                 Corners::At(c.upperLeft, {}, {left, top}),
                                 Corners::At(c.upperLeft, {half.x, 0}, {seamX, top}),
                                 Corners::At(c.lowerLeft, half, {seamX, seamY}),
                                 Corners::At(c.upperRight, {}, {left, top}),
                                 Corners::At(c.lowerRight, {0, half.y}, {left, seamY}),
                                 Corners::At(c.lowerLeft, {}, {left, top}),
                                 Corners::At(c.lowerLeft, {half.x, 0}, {seamX, top}),
                                 Corners::At(c.lowerRight, {}, {left, top})};
    mesh.Clear();
    mesh.AddVertices(vertices, triangles);
}

// ---- stretched borders

void ReverseSlicedImage::OnPopulateMesh(VertexHelper& mesh) {
    imageType() == ImageType::Sliced ? GenerateSlicedSprite(mesh) : UIImage::OnPopulateMesh(mesh);
}

void ReverseSlicedImage::GenerateSlicedSprite(VertexHelper& mesh) const {
    const Sprite* sprite = activeSprite();
    if (!sprite || !sprite->hasBorder()) return;
    const Rect rect = rectTransform().rect(), outer = sprite->outerUv(), inner = sprite->innerUv();
    // Returns the outer edges and the limits of the middle part along one axis. Without borders, the middle takes the
    // whole length.
    const auto columns = [&](float from, float length, float spriteLength, float first, float last) {
        first /= pixelsPerUnit();
        last /= pixelsPerUnit();
        const float both = first + last, shrink = both > length && both > 0 ? length / both : 1;
        const float middle = both > 0 ? spriteLength - both * shrink : length;
        const float start = both > 0 ? from + (length - middle) * first / both : from;
        return std::array{from, start, start + middle, from + length};
    };
    const Vec4& border = sprite->border();
    const std::array xs = columns(rect.x, rect.width, sprite->rect().width, border.x, border.z),
                     ys = columns(rect.y, rect.height, sprite->rect().height, border.y, border.w),
                     us = {outer.x, inner.x, inner.xMax(), outer.xMax()},
                     vs = {outer.y, inner.y, inner.yMax(), outer.yMax()};
    mesh.Clear();
    const auto add = [&](size_t x, size_t y) {
        mesh.AddQuad(Rect::MinMax(xs[x], ys[y], xs[x + 1], ys[y + 1]), Rect::MinMax(us[x], vs[y], us[x + 1], vs[y + 1]),
                     color().bytes());
    };
    add(1, 1);
    for (size_t i = 0; i < 9; ++i)
        if (i != 4) add(i % 3, i / 3);
}

}  // namespace client
