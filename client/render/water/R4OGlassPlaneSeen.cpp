// Restricts a mirror's camera to the part of the picture in which its surface is visible.
#include "client/render/water/R4OGlassPlane.h"
#include "engine/core/SceneObject.h"

namespace client {

std::optional<Rect> R4OGlassPlane::SeenPart(const Camera& camera, const Bounds& box) {
    const Matrix4 toClip = camera.projection() * camera.view();
    std::array<Vec4, 8> corners;
    for (size_t i = 0; i < 8; ++i) {
        const Vec3 side{i & 1 ? 1.0f : -1.0f, i & 2 ? 1.0f : -1.0f, i & 4 ? 1.0f : -1.0f};
        const Vec3 corner = box.center + box.extents * side;
        corners[i] = toClip * Vec4{corner.x, corner.y, corner.z, 1};
    }
    Vec2 low{1, 1}, high{-1, -1};
    auto show = [&](const Vec4& clip) {
        const Vec2 at = Vec2{clip.x, clip.y} / std::max(clip.w, 1e-6f);
        low = {std::min(low.x, at.x), std::min(low.y, at.y)};
        high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    };
    // Corners behind the near plane are replaced by the points where the edges of the box cross that plane.
    auto before = [](const Vec4& clip) { return clip.z + clip.w; };
    for (size_t i = 0; i < 8; ++i) {
        if (before(corners[i]) >= 0) show(corners[i]);
        for (size_t bit : {1, 2, 4}) {
            const Vec4 &a = corners[i], &b = corners[i | bit];
            if ((before(a) < 0) != (before(b) < 0)) show(a + (b - a) * (before(a) / (before(a) - before(b))));
        }
    }
    low = {std::max(low.x, -1.0f), std::max(low.y, -1.0f)};
    high = {std::min(high.x, 1.0f), std::min(high.y, 1.0f)};
    if (low.x >= high.x || low.y >= high.y) return std::nullopt;
    return Rect{low.x * 0.5f + 0.5f, low.y * 0.5f + 0.5f, (high.x - low.x) * 0.5f, (high.y - low.y) * 0.5f};
}

std::optional<Rect> R4OGlassPlane::SeenPart(const Camera& eye) const {
    std::optional<Rect> all;
    for (const Ref<Renderer>& plane : m_GlassPlanes) {
        if (!plane || !plane->activeAndEnabled()) continue;
        const Bounds box = plane->bounds();
        const uint32_t layer = 1u << plane->sceneObject().layer();
        if (!(uint32_t(eye.cullingMask) & layer) || !eye.ReachesLayer(layer, box)) continue;
        const std::optional<Rect> part = SeenPart(eye, box);
        if (!part) continue;
        if (!all) all = part;
        const float x = std::min(all->x, part->x), y = std::min(all->y, part->y);
        all = Rect{x, y, std::max(all->xMax(), part->xMax()) - x, std::max(all->yMax(), part->yMax()) - y};
    }
    return all;
}

void R4OGlassPlane::LookThrough(Camera& mirror, const Rect& part) {
    constexpr float edge = 0.05f;  // a margin, because waves distort the reflection
    const RenderTexture& picture = *mirror.targetTexture();
    // Moves the part's edges outwards to whole pixels, so that each pixel is the same as if the whole picture were
    // drawn.
    auto down = [](float at, int pixels) {
        return std::floor(std::max(at - edge, 0.0f) * float(pixels)) / float(pixels);
    };
    auto up = [](float at, int pixels) { return std::ceil(std::min(at + edge, 1.0f) * float(pixels)) / float(pixels); };
    const float left = down(part.x, picture.width()), bottom = down(part.y, picture.height());
    const float width = up(part.xMax(), picture.width()) - left, height = up(part.yMax(), picture.height()) - bottom;
    mirror.viewport = {left, bottom, width, height};
    Matrix4 closer = Matrix4::Scaling({1 / width, 1 / height, 1});
    closer(0, 3) = (1 - 2 * left) / width - 1;
    closer(1, 3) = (1 - 2 * bottom) / height - 1;
    mirror.SetProjection(closer * mirror.projection());
}

}  // namespace client
