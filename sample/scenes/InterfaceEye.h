// As the game has it: the interface has a camera of its own, far from the world.
//
//     Transform& screen = ScreenBefore(InterfaceEye());
//     Panel(screen, {40, 40, 300, 200});
#pragma once

#include "engine/core/SceneObject.h"

namespace engine {
class Camera;
}

namespace sample {

constexpr int interfaceLayer = 5;

engine::Camera& InterfaceEye();
// A screen that only this camera sees.
engine::Transform& ScreenBefore(engine::Camera& eye, const std::string& name = "Screen");

}  // namespace sample
