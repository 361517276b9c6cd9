// Where the sun doesn't reach: what stands in a scene throws its shade onto the ground.
//
//     Shade shade(ReadTextFile("Village.scene.json"));
//     color *= 1 - 0.4f * shade.At({x, height, z});
#pragma once

#include "engine/math/Quat.h"

namespace sample {

class Shade {
public:
    explicit Shade(const std::string& scene);
    float At(const engine::Vec3& onGround) const;  // 0: in the light, 1: in full shade

private:
    struct Thing {
        // How far outside of it a point lies, in its own space; below 0 inside.
        float (*distance)(const engine::Vec3& point);
        engine::Vec3 position;
        engine::Quat turn;
        float size;
    };
    std::vector<Thing> things_;
    engine::Vec3 toSun_, ground_;  // where the ground itself lies
};

}  // namespace sample
