// A path through points that is followed at constant speed, however far apart the points are.
//
//     TweenPath path(PathType::CatmullRom, {start, gate, market});
//     Vec3 halfWay = path.PointAt(0.5f);                  // half of path.length()
//     actor.SetPosition(path.PointAt(path.ShareAt(1)));   // at the gate
#pragma once

#include "engine/math/Vec.h"

namespace engine {

// Linear: straight lines. CatmullRom: a smooth curve through all points. CubicBezier: three points for each leg, its
// end and then its two control points; points that don't make a whole leg are joined by straight lines. Data files
// store these numbers.
enum class PathType { Linear = 0, CatmullRom = 1, CubicBezier = 2 };
BOOST_DESCRIBE_ENUM(PathType, Linear, CatmullRom, CubicBezier)

class TweenPath {
public:
    TweenPath() : lengths_{0} {}
    TweenPath(PathType type, std::span<const Vec3> points) : TweenPath() { Lay(type, points); }
    TweenPath(PathType type, std::initializer_list<Vec3> points) : TweenPath(type, std::span(points)) {}
    void Lay(PathType type, std::span<const Vec3> points);  // replaces the path

    float length() const { return lengths_.back(); }
    // Returns the point at this share of the path's length: 0 is the start, 1 the end. Outside of this range,
    // repetitions of the path continue it at both ends.
    Vec3 PointAt(float share) const;
    // returns the share of the path's length at which this waypoint lies; waypoint 0 is the start
    float ShareAt(int waypoint) const;
    // Returns points for drawing the path, with `stepsPerLeg` of them for each leg.
    std::vector<Vec3> Points(int stepsPerLeg) const;

private:
    struct Leg {
        Vec3 from, leaving, arriving, to;
        Vec3 At(float t) const;
    };
    void AddLine(const Vec3& from, const Vec3& to);

    Vec3 start_;
    std::vector<Leg> legs_;
    std::vector<float> lengths_;  // path length from the start to each step of each leg
};

}  // namespace engine
