// Debug lines and boxes drawn in the world. Each is visible for one frame.
//
//     DebugLines::Line(wolf.GetPosition3D(), target, Color::red);
//     DebugLines::Circle(wolf.GetPosition3D(), 3, Color::green);
#pragma once

#include "client/Common.h"
#include "engine/math/Color.h"
#include "engine/math/Quat.h"

namespace client {

struct DebugLines {
    static void Line(const Vec3& from, const Vec3& to, const Color& color);
    static void Polyline(std::span<const Vec3> corners, const Color& color);
    static void Box(const Vec3& center, const Quat& rotation, const Vec3& size, const Color& color);
    static void Circle(const Vec3& center, float radius, const Color& color);  // in the horizontal plane
};

}  // namespace client
