#include "engine/render/effects/TrailRenderer.h"

#include "engine/core/Time.h"
#include "engine/core/Transform.h"

namespace engine {

static std::vector<TrailRenderer*> trails;

void TrailRenderer::OnEnable() {
    RibbonRenderer::OnEnable();
    trails.push_back(this);
}
void TrailRenderer::OnDisable() {
    std::erase(trails, this);
    trail_.clear();
    emitted_ = false;
    RibbonRenderer::OnDisable();
}

void TrailRenderer::Clear() {
    trail_.clear();
    PointsChanged();
}

void TrailRenderer::AdvanceAll() {
    for (TrailRenderer* trail : trails) trail->Advance();
}

void TrailRenderer::Advance() {
    const Vec3 here = transform().position();
    while (!trail_.empty() && Time::exactTime() - trail_.front().born > time) trail_.pop_front();
    const bool continues = std::exchange(emitted_, emitting) && !trail_.empty();
    if (emitting && (!continues || Distance(trail_.back().position, here) >= minVertexDistance))
        trail_.push_back({here, Time::exactTime(), !continues});
    PointsChanged();
}

// Writes the points from the object's position back to the oldest one.
void TrailRenderer::GetPoints(std::vector<Point>& points) {
    points.clear();
    if (trail_.empty()) return;
    if (emitted_) points.push_back({transform().position(), 0});
    bool isBehindGap = false;
    for (size_t i = trail_.size(); i-- > 0; isBehindGap = trail_[i].beginsAnew)
        if (points.empty() || isBehindGap || Distance(points.back().position, trail_[i].position) > 1e-4f)
            points.push_back({trail_[i].position,
                              Clamp01(float((Time::exactTime() - trail_[i].born) / std::max(time, 1e-4f))),
                              isBehindGap});
}

}  // namespace engine
