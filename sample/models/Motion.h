// Records animations that are given as functions, in the form of clips that animators play.
//
//     WriteClip(folder / "Hop.data.json", *Move(0.6f, true, {{"Body", [](float t) {
//         return Pose{{0, 0.4f * std::sin(t * kPi), 0}};
//     }}}));
#pragma once

#include "engine/animation/AnimationClip.h"
#include "engine/files/Files.h"

namespace sample {

using namespace engine;

struct Pose {
    Vec3 place = {}, turn = {}, scale = Vec3::one;  // `turn` in degrees
};
// For each animated part, a function that returns its pose at a share of the clip's length, from 0 to 1.
using Parts = std::map<std::string, std::function<Pose(float share)>>;

Strong<AnimationClip> Move(float seconds, bool loop, const Parts& parts);
void WriteClip(const fs::path& path, const AnimationClip& clip);

}  // namespace sample
