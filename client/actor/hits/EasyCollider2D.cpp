#include "client/actor/hits/EasyCollider2D.h"

#include "engine/math/Scalar.h"

namespace client::EasyCollider2D {

// ---- Circle

void Circle::Setup(const Vec3& worldCenter, float r) {
    center = worldCenter.xz();
    radius = r;
}

bool Circle::Intersect(const Vec3& point, float r, float& distance) const {
    const float d = Distance(center, point.xz());
    if (d >= radius + r) return false;
    distance = d;
    return true;
}

// ---- Fan

void Fan::Setup(const Vec3& worldCenter, const Vec3& worldForward, float r, float degrees) {
    center = worldCenter.xz();
    forward = worldForward.xz();
    radius = r;
    angle = degrees;
}

bool Fan::Intersect(const Vec3& point, float r, float&) const {
    const Vec2 way = point.xz() - center;
    if (Dot(way, way) > (radius + r) * (radius + r)) return false;
    const float half = angle * 0.5f * engine::kDegToRad, ahead = Dot(way, forward);
    if (ahead > std::sqrt(Dot(way, way)) * std::cos(half)) return true;
    // Beside the fan it is hit when it reaches the edge.
    const Vec2 disk{ahead, std::abs(forward.x * way.y - forward.y * way.x)};
    const Vec2 edge{radius * std::cos(half), radius * std::sin(half)};
    const float along = Dot(edge, edge) > 0 ? std::clamp(Dot(disk, edge) / Dot(edge, edge), 0.0f, 1.0f) : 0;
    return SqrDistance(disk, edge * along) <= r * r;
}

// ---- Rectangle

void Rectangle::Setup(const Vec3& worldCenter, Vec2 frameOffset, float w, float h, float degrees) {
    center = worldCenter.xz();
    offset = frameOffset;
    width = w;
    height = h;
    angle = degrees;
}

bool Rectangle::Intersect(const Vec3& point, float r, float& distance) const {
    const Vec2 way = point.xz() - center;
    const float cosine = std::cos(angle * engine::kDegToRad), sine = std::sin(angle * engine::kDegToRad);
    const float sideways = std::abs(way.x * cosine - way.y * sine - offset.x);
    const float lengthways = std::abs(way.x * sine + way.y * cosine - offset.y);
    const float beyondSide = sideways - width / 2, beyondEnd = lengthways - height / 2;
    if (beyondSide > r || beyondEnd > r) return false;
    if (r <= 0) {
        distance = std::sqrt(Dot(way, way));
        return true;
    }
    if (beyondSide <= 0 || beyondEnd <= 0) {
        distance = beyondSide <= 0 ? sideways : lengthways;
        return true;
    }
    const float corner = beyondSide * beyondSide + beyondEnd * beyondEnd;
    if (corner > r * r) return false;
    distance = std::sqrt(corner);
    return true;
}

}  // namespace client::EasyCollider2D
