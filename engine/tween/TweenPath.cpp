#include "engine/tween/TweenPath.h"

#include "engine/math/Bezier.h"

namespace engine {

constexpr int steps = 10;  // number of parts in which each leg is measured; within a part, the speed counts as constant

Vec3 TweenPath::Leg::At(float t) const {
    return Bezier(from, leaving, arriving, to, t);
}

void TweenPath::AddLine(const Vec3& from, const Vec3& to) {
    legs_.push_back({from, Lerp(from, to, 1 / 3.0f), Lerp(from, to, 2 / 3.0f), to});
}

void TweenPath::Lay(PathType type, std::span<const Vec3> points) {
    legs_.clear();
    lengths_.assign(1, 0);
    start_ = {};
    if (points.empty()) return;
    start_ = points.front();
    const size_t last = points.size() - 1;
    if (type == PathType::CatmullRom) {
        // The curve at a point depends on both neighbours. The missing neighbour of an end point is the mirror image of
        // the other one.
        auto at = [&](int i) {
            if (i < 0) return points[0] * 2 - points[1];
            return size_t(i) > last ? points[last] * 2 - points[last - 1] : points[size_t(i)];
        };
        for (int i = 0; i < int(last); ++i)
            legs_.push_back(
                {at(i), at(i) + (at(i + 1) - at(i - 1)) / 6, at(i + 1) - (at(i + 2) - at(i)) / 6, at(i + 1)});
    } else {
        size_t next = 1;
        for (; type == PathType::CubicBezier && next + 2 <= last; next += 3)
            legs_.push_back(
                {legs_.empty() ? start_ : legs_.back().to, points[next + 1], points[next + 2], points[next]});
        for (; next <= last; ++next) AddLine(legs_.empty() ? start_ : legs_.back().to, points[next]);
    }
    for (const Leg& leg : legs_)
        for (int step = 0; step < steps; ++step)
            lengths_.push_back(lengths_.back() +
                               Distance(leg.At(float(step) / steps), leg.At(float(step + 1) / steps)));
}

Vec3 TweenPath::PointAt(float share) const {
    if (legs_.empty()) return start_;
    const float rounds = share > 0 ? std::ceil(share) - 1 : std::floor(share);
    const Vec3 before = (legs_.back().to - start_) * rounds;
    const float way = (share - rounds) * length();
    if (way >= length()) return before + legs_.back().to;
    const size_t next = size_t(std::upper_bound(lengths_.begin(), lengths_.end(), way) - lengths_.begin());
    const size_t step = next - 1;
    const float inside = (way - lengths_[step]) / (lengths_[next] - lengths_[step]);
    return before + legs_[step / steps].At((float(step % steps) + inside) / steps);
}

float TweenPath::ShareAt(int waypoint) const {
    const size_t step = size_t(std::clamp(waypoint, 0, int(legs_.size()))) * steps;
    return length() > 0 ? lengths_[step] / length() : 0;
}

std::vector<Vec3> TweenPath::Points(int stepsPerLeg) const {
    std::vector<Vec3> points{start_};
    for (const Leg& leg : legs_)
        for (int step = 1; step <= stepsPerLeg; ++step) points.push_back(leg.At(float(step) / float(stepsPerLeg)));
    return points;
}

}  // namespace engine
