// Movements by rule, written down as the clips that animators play.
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
    Vec3 place = {}, turn = {}, scale = Vec3::one;  // the turn in degrees
};
// For each moved part how it stands at a share of the time, from 0 to 1.
using Parts = std::map<std::string, std::function<Pose(float share)>>;

Strong<AnimationClip> Move(float seconds, bool loop, const Parts& parts);
void WriteClip(const fs::path& path, const AnimationClip& clip);

}  // namespace sample
