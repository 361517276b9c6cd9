// The little train round the meadow's pond: its rails, its engine with a wagon, and the way that they go.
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
    static MeshData Train();  // looks along z; one sits above its origin
    static MeshData Platform();
    // One round in so many seconds, gently off and gently to its end. Then it calls "Arrive".
    Strong<AnimationClip> Round(float seconds) const;

private:
    Vec3 TurnAt(float share) const;  // degrees
    std::function<Vec3(float share)> line_;
};

}  // namespace sample
