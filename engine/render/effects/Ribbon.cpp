#include "engine/render/effects/Ribbon.h"

#include "engine/core/Transform.h"
#include "engine/render/Camera.h"
#include "engine/render/RenderScene.h"

namespace engine {

RibbonRenderer::RibbonRenderer() : ribbon_(MakeAsset<Mesh>()) {
    ribbon_->SetName("ribbon");
    ribbon_->MarkDynamic();
    preparesItself_ = builtInWorld_ = true;
}

void RibbonRenderer::PointsChanged() {
    RenderScene::current().SetBounds(*this, bounds());
}

Bounds RibbonRenderer::bounds() {
    GetPoints(points_);
    if (points_.empty()) return {transform().position(), {}};
    Vec3 low = points_[0].position, high = low;
    for (const Point& point : points_) {
        low = Min(low, point.position);
        high = Max(high, point.position);
    }
    Bounds bounds = Bounds::MinMax(low, high);
    bounds.Expand(std::max(startWidth, endWidth));
    return bounds;
}

void RibbonRenderer::Prepare(const Camera& camera) {
    GetPoints(points_);
    const size_t count = points_.size();
    const Mesh::Lists lists = ribbon_->Edit();
    auto [positions, tints, uvs, triangles] = std::tie(lists.positions, lists.colors, lists.uvs[0], lists.indices);
    positions.clear();
    tints.clear();
    uvs.clear();
    triangles.clear();
    const Vec3 eye = camera.transform().position(), forward = camera.transform().forward();
    for (size_t i = 0; count >= 2 && i < count + (closed() ? 1 : 0); ++i) {
        const Point& point = points_[i % count];
        const float share = i == count ? 1 : point.share;
        const size_t previous = i > 0      ? i - 1
                                : closed() ? count - 1
                                           : 0,
                     next = i + 1 < count ? i + 1
                            : closed()    ? (i + 1) % count
                                          : count - 1;
        const Vec3& before = point.beginsAnew ? point.position : points_[previous].position;
        const Vec3& after = points_[next].beginsAnew ? point.position : points_[next].position;
        const Vec3 toEye = camera.orthographic ? -forward : eye - point.position;
        const float width =
            (startWidth + (endWidth - startWidth) * share) * (widthCurve.keys.empty() ? 1 : widthCurve.Evaluate(share));
        const Vec3 side = Cross(after - before, toEye).normalized() * (width / 2);
        positions.push_back(point.position + side);
        positions.push_back(point.position - side);
        uvs.push_back({share, 1});
        uvs.push_back({share, 0});
        tints.insert(tints.end(), 2, colors.Evaluate(share));
        if (i == 0 || point.beginsAnew) continue;
        const int last = int(positions.size()) - 1;
        for (int corner : {last - 3, last - 1, last, last - 3, last, last - 2}) triangles.push_back(corner);
    }
    ribbon_->SetPart(0, {0, int(triangles.size())});
}

}  // namespace engine
