// Scenes that show the game's own rendering need its components and its shaders by name.
//
//     Outside({0, 3, -8}, {0, 1, 0});
//     Ground();
//     Walker(3);
#pragma once

#include "sample/scenes/Figure.h"
#include "sample/scenes/Kit.h"

namespace sample {

void Landscape();  // after Eye, which reads the shaders
// With the sun.
Camera& Outside(const Vec3& from, const Vec3& to);
// Round a middle, so many metres away from it.
Figure Walker(float radius, float speed = 0.7f, const Vec3& middle = {});
void Tree(const Vec3& place, float size = 1);
// A row of them on the ground.
void Grove(const Color& ground = {0.55f, 0.62f, 0.42f, 1});

}  // namespace sample
