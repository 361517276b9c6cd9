// A way through points, walked at even speed however the points lie.
//
//     TweenPath path(PathType::CatmullRom, {start, gate, market});
//     Vec3 halfWay = path.PointAt(0.5f);                  // half of path.length()
//     hero.SetPosition(path.PointAt(path.ShareAt(1)));    // at the gate
#pragma once

#include "engine/math/Vec.h"

namespace engine {

// Straight; softly through all points; or three points for each leg: where it leads, and what it is drawn towards when
// it sets out and when it arrives. Points that make no whole leg are reached straight. The numbers stand in data files.
enum class PathType { Linear = 0, CatmullRom = 1, CubicBezier = 2 };
BOOST_DESCRIBE_ENUM(PathType, Linear, CatmullRom, CubicBezier)

class TweenPath {
public:
    TweenPath() : lengths_{0} {}
    TweenPath(PathType type, std::span<const Vec3> points) : TweenPath() { Lay(type, points); }
    TweenPath(PathType type, std::initializer_list<Vec3> points) : TweenPath(type, std::span(points)) {}
    void Lay(PathType type, std::span<const Vec3> points);  // anew

    float length() const { return lengths_.back(); }
    // 0 to 1 is once along it; beyond, another round begins where this one ends.
    Vec3 PointAt(float share) const;
    float ShareAt(int waypoint) const;  // 0 is the start
    // To draw it: so many steps for each leg.
    std::vector<Vec3> Points(int stepsPerLeg) const;

private:
    struct Leg {
        Vec3 from, leaving, arriving, to;
        Vec3 At(float t) const;
    };
    void AddLine(const Vec3& from, const Vec3& to);

    Vec3 start_;
    std::vector<Leg> legs_;
    std::vector<float> lengths_;  // from the start to each of a leg's steps
};

}  // namespace engine
