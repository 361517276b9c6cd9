// Calculates the shadows that the objects of a scene cast on the ground.
//
//     Shade shade(ReadTextFile("Village.scene.json"));
//     color *= 1 - 0.4f * shade.At({x, height, z});
#pragma once

#include "engine/math/Quat.h"

namespace sample {

class Shade {
public:
    explicit Shade(const std::string& scene);
    float At(const engine::Vec3& onGround) const;  // 0: fully lit, 1: fully shaded

private:
    struct Thing {
        // Returns the signed distance of a point in the object's local space, negative inside.
        float (*distance)(const engine::Vec3& point);
        engine::Vec3 position;
        engine::Quat turn;
        float size;
    };
    std::vector<Thing> things_;
    engine::Vec3 toSun_, ground_;  // `ground_`: position of the ground object
};

}  // namespace sample
