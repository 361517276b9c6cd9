#include "client/render/DebugLines.h"

#include "engine/render/Render.h"

namespace client {

void DebugLines::Box(const Vec3& center, const Quat& rotation, const Vec3& size, const Color& color) {
    static Strong<Material> material = MakeAsset<Material>(Shader::Find("Color"));
    static PropertyBlock paint;
    paint.SetColor("_Color", color);
    Render::DrawMesh(Mesh::cube(), Matrix4::TRS(center, rotation, size), *material, 0, nullptr, 0, &paint);
}

void DebugLines::Line(const Vec3& from, const Vec3& to, const Color& color) {
    constexpr float thickness = 0.03f;
    const Vec3 way = to - from;
    Box(from + way * 0.5f, Quat::LookRotation(way), {thickness, thickness, way.length()}, color);
}

void DebugLines::Polyline(std::span<const Vec3> corners, const Color& color) {
    for (size_t i = 1; i < corners.size(); ++i) Line(corners[i - 1], corners[i], color);
}

void DebugLines::Circle(const Vec3& center, float radius, const Color& color) {
    constexpr int segments = 16;
    std::array<Vec3, segments + 1> corners;
    for (int i = 0; i <= segments; ++i)
        corners[size_t(i)] = center + HeadingDirection(360.0f * float(i) / segments) * radius;
    Polyline(corners, color);
}

}  // namespace client
