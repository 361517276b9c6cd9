// Where a ray comes through the front of a mesh's triangles.
#pragma once

#include "engine/physics/CollisionWorld.h"
#include "engine/physics/ShapeHits.h"

namespace engine {

// In the shape's own frame, at most `length` away.
bool EnterMesh(const btScaledBvhTriangleMeshShape& shape, const Vec3& origin, const Vec3& direction, float length,
               SurfaceHit& hit);

}  // namespace engine
