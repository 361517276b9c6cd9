// For scenes that show the client's own rendering: registers its components and shaders, and builds simple landscapes.
//
//     Outside({0, 3, -8}, {0, 1, 0});
//     Ground();
//     Walker(3);
#pragma once

#include "sample/scenes/Figure.h"
#include "sample/scenes/Kit.h"

namespace sample {

void Landscape();  // registers components and shaders; call it after Eye, which loads the shaders
// Creates the camera and a sun, and calls Landscape.
Camera& Outside(const Vec3& from, const Vec3& to);
// Creates a figure that walks in a circle of `radius` metres, with `speed` in radians per second.
Figure Walker(float radius, float speed = 0.7f, const Vec3& middle = {});
void Tree(const Vec3& place, float size = 1);
// Creates the ground and a row of trees.
void Grove(const Color& ground = {0.55f, 0.62f, 0.42f, 1});

}  // namespace sample
