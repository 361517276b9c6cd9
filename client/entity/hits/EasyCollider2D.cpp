#include "client/entity/hits/EasyCollider2D.h"

#include "client/scene/ground/GridMap.h"
#include "engine/math/Scalar.h"
#include "engine/render/effects/LineRenderer.h"

namespace client::EasyCollider2D {
namespace {

Vec2 Turn(Vec2 v, Vec2 axis) {
    return {v.x * axis.x - v.y * axis.y, v.x * axis.y + v.y * axis.x};
}
Vec2 TurnBack(Vec2 v, Vec2 axis) {
    return {v.x * axis.x + v.y * axis.y, -v.x * axis.y + v.y * axis.x};
}
Vec2 AxisOf(float degrees) {
    return {std::cos(degrees * kDegToRad), std::sin(degrees * kDegToRad)};
}

float SegmentPointSqrDistance(Vec2 end, Vec2 point) {
    const float length = end.sqrLength();
    const float share = length > 0 ? Clamp01(Dot(point, end) / length) : 0;
    return (point - end * share).sqrLength();
}

// Draws a closed line on the ground through points relative to `position`.
void DrawLine(Vec2 position, float heightOffset, const std::vector<Vec2>& points, LineRenderer& line) {
    float ground = 0;
    GridMap::Instance().DetectGround(position.x, position.y, ground);
    std::vector<Vec3> places;
    for (Vec2 point : points) places.push_back({position.x + point.x, ground + heightOffset, position.y + point.y});
    line.SetPositions(std::move(places));
    line.loop = true;
}

}  // namespace

// ---- circle

void Circle::Setup(const Vec3& worldCenter, float newRadius) {
    center = worldCenter.xz();
    radius = newRadius;
}
bool Circle::IntersectCircle(const Vec3& point, float diskRadius, float& distance) const {
    const float square = SqrDistance(center, point.xz()), reach = radius + diskRadius;
    if (reach <= 0 || square >= reach * reach) return false;
    distance = std::sqrt(square);
    return true;
}
void Circle::Draw(Vec2 position, float heightOffset, LineRenderer& line) const {
    std::vector<Vec2> points;
    for (int degrees = 0; degrees <= 360; degrees += 4) points.push_back(AxisOf(float(degrees)) * radius);
    for (int degrees = 0; degrees < 360; degrees += 36) {
        points.push_back(AxisOf(float(degrees)) * radius);
        points.push_back({});
    }
    DrawLine(position, heightOffset, points, line);
}

// ---- fan

void Fan::Setup(const Vec3& worldCenter, const Vec3& worldForward, float newRadius, float degrees) {
    center = worldCenter.xz();
    forward = worldForward.xz();
    radius = newRadius;
    angle = degrees;
    edge_ = AxisOf(degrees * 0.5f);
}
bool Fan::IntersectCircle(const Vec3& point, float diskRadius, float&) const {
    const Vec2 away = point.xz() - center;
    const float reach = radius + diskRadius, square = away.sqrLength();
    if (square > reach * reach) return false;
    const float along = Dot(away, forward);
    if (along > std::sqrt(square) * edge_.x) return true;  // within the opening angle
    const float beside = std::fabs(forward.x * away.y - forward.y * away.x);
    return SegmentPointSqrDistance(edge_ * radius, {along, beside}) <= diskRadius * diskRadius;
}
void Fan::Draw(Vec2 position, float heightOffset, LineRenderer& line) const {
    std::vector<Vec2> points{{}};
    for (int degrees = 0; float(degrees) <= angle; degrees += 4)
        points.push_back(Turn(forward, AxisOf(float(degrees) - angle * 0.5f)) * radius);
    points.push_back({});
    DrawLine(position, heightOffset, points, line);
}

// ---- rectangle

void Rectangle::Setup(const Vec3& worldCenter, Vec2 newOffset, float newWidth, float newHeight, float degrees) {
    center = worldCenter.xz();
    offset = newOffset;
    width = newWidth;
    height = newHeight;
    axis_ = AxisOf(degrees);
}
Vec2 Rectangle::ToMiddle(const Vec3& point) const {
    return Turn(point.xz() - center, axis_) - offset;
}
bool Rectangle::Intersect(const Vec3& point, float& distance) const {
    const Vec2 local = ToMiddle(point);
    if (std::fabs(local.x) > width * 0.5f || std::fabs(local.y) > height * 0.5f) return false;
    distance = Distance(center, point.xz());
    return true;
}
bool Rectangle::IntersectCircle(const Vec3& point, float diskRadius, float& distance) const {
    const Vec2 local = ToMiddle(point), away{std::fabs(local.x), std::fabs(local.y)};
    const Vec2 half{width * 0.5f, height * 0.5f}, beyond = away - half;
    if (beyond.x > diskRadius || beyond.y > diskRadius) return false;
    if (beyond.x <= 0 || beyond.y <= 0) {
        distance = beyond.x <= 0 ? away.x : away.y;
        return true;
    }
    if (beyond.sqrLength() > diskRadius * diskRadius) return false;
    distance = beyond.length();
    return true;
}
void Rectangle::Draw(Vec2 position, float heightOffset, LineRenderer& line) const {
    const float w = width * 0.5f, h = height * 0.5f;
    std::vector<Vec2> points{{-w, -h}, {w, -h}, {w, h}, {-w, h}, {-w, -h}, {w, h}, {w, -h}, {-w, h}};
    for (Vec2& each : points) each = TurnBack(each + offset, axis_);
    DrawLine(position, heightOffset, points, line);
}

// ---- trapezoid

void Trapezoid::Setup(const Vec3& worldCenter, Vec2 newOffset, float topLength, float bottomLength, float leftLength,
                      float rightLength, float degrees) {
    center = worldCenter.xz();
    offset = newOffset;
    axis_ = AxisOf(degrees);
    const float beyond = bottomLength - topLength;
    const float right =
        beyond == 0 ? 0 : (beyond * beyond + rightLength * rightLength - leftLength * leftLength) / (2 * beyond);
    height = std::sqrt(std::max(rightLength * rightLength - right * right, 0.0f));
    topRight = topLength * 0.5f;
    topLeft = -topRight;
    bottomRight = topRight + right;
    bottomLeft = topLeft - (beyond - right);
}
bool Trapezoid::Intersect(const Vec3& point) const {
    const Vec2 local = Turn(point.xz() - center, axis_) - offset;
    if (height <= 0 || std::fabs(local.y) > height * 0.5f) return false;
    const float up = local.y / height + 0.5f;
    return local.x >= Lerp(bottomLeft, topLeft, up) && local.x <= Lerp(bottomRight, topRight, up);
}
void Trapezoid::Draw(float heightOffset, LineRenderer& line) const {
    const float h = height * 0.5f;
    const Vec2 a{topLeft, h}, b{topRight, h}, c{bottomRight, -h}, d{bottomLeft, -h};
    std::vector<Vec2> points{a, b, c, d, a, c, b, d};
    for (Vec2& each : points) each = TurnBack(each + offset, axis_);
    DrawLine(center, heightOffset, points, line);
}

}  // namespace client::EasyCollider2D
