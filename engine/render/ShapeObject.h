// Creates an object with a simple shape and a collider: a placeholder for a model that fails to load, a marker, or an
// obstacle in a test.
//
//     SceneObject& ball = CreateShape(ShapeKind::Sphere);
#pragma once

#include "engine/core/SceneObject.h"

namespace engine {

enum class ShapeKind { Sphere = 0, Capsule = 1, Cube = 3 };
BOOST_DESCRIBE_ENUM(ShapeKind, Sphere, Capsule, Cube)

SceneObject& CreateShape(ShapeKind kind);

}  // namespace engine
