// Finds where a ray hits the front of a mesh's triangles.
#pragma once

#include "engine/physics/CollisionWorld.h"
#include "engine/physics/ShapeHits.h"

namespace engine {

// Finds the nearest hit; returns false if there is none within `length`. All values are in the shape's own space.
bool EnterMesh(const btScaledBvhTriangleMeshShape& shape, const Vec3& origin, const Vec3& direction, float length,
               SurfaceHit& hit);

}  // namespace engine
