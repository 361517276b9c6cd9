// The camera of the sample's user interface. As in the game, it is separate from the world's camera and far from the
// world.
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
// Creates a screen on the UI layer, which `eye` renders.
engine::Transform& ScreenBefore(engine::Camera& eye, const std::string& name = "Screen");

}  // namespace sample
