// The small train around the meadow's pond: its rails, the engine with a wagon, and the animation of its ride.
//
//     const Railway railway([](float share) { return PlaceAt(share); });      // one round: 0 to 1
//     mesh = railway.Rails();
#pragma once

#include "engine/content/MeshData.h"
#include "engine/math/Vec.h"
#include "sample/models/Motion.h"

namespace sample {

class Railway {
public:
    explicit Railway(std::function<Vec3(float share)> line) : line_(std::move(line)) {}
    MeshData Rails() const;
    static MeshData Train();  // points along z; the passenger sits above the origin
    static MeshData Platform();
    static MeshData Shelter();  // stands on the platform, and fades alone when it hides the hero
    // One round in this many seconds. The train accelerates and brakes gently. The clip calls "Arrive" at the end.
    Strong<AnimationClip> Round(float seconds) const;

private:
    Vec3 TurnAt(float share) const;  // the train's rotation in degrees
    std::function<Vec3(float share)> line_;
};

}  // namespace sample
