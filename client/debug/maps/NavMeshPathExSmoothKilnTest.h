// Shows a path through the open scene before and after smoothing.
//
//     {"name": "Way", "components": {"NavMeshPathExSmoothKilnTest": {"sourceTransform": "A", "targetTransform": "B"}}}
//
// The engine's path is yellow with spheres at its corners, the smoothed path is white with cubes.
#pragma once

#include "client/Common.h"
#include "client/scene/paths/NavMeshPathEx.h"
#include "engine/core/SceneObject.h"

namespace client {

class NavMeshPathExSmoothKilnTest : public Component {
public:
    Ref<Transform> sourceTransform, targetTransform;  // both are moved onto the ground
    NavMeshPathEx m_Path;

    void FindPath();
    void Update() override;

    BOOST_DESCRIBE_CLASS(NavMeshPathExSmoothKilnTest, (Component), (sourceTransform, targetTransform, FindPath), (), ())
};

}  // namespace client
