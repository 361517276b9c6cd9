#include "engine/render/effects/LineRenderer.h"

#include "engine/core/Lists.h"
#include "engine/core/Transform.h"

namespace engine {

void LineRenderer::SetPositionCount(int count) {
    positions_.resize(size_t(std::max(0, count)));
    PointsChanged();
}
void LineRenderer::SetPositions(std::vector<Vec3> positions) {
    positions_ = std::move(positions);
    PointsChanged();
}
void LineRenderer::SetPosition(int index, const Vec3& position) {
    engine::At(positions_, index) = position;
    PointsChanged();
}

void LineRenderer::GetPoints(std::vector<Point>& points) {
    points.clear();
    const float steps = float(std::max<size_t>(1, positions_.size() - (closed() ? 0 : 1)));
    for (const Vec3& position : positions_)
        points.push_back(
            {useWorldSpace ? position : transform().TransformPoint(position), float(points.size()) / steps});
}

void BoltRenderer::LateUpdate() {
    if (!manual && startObject && endObject) UpdateBolt(startObject->position(), endObject->position());
}

}  // namespace engine
