// Shows a way over the open scene before and after it is smoothed.
//
//     {"name": "Way", "components": {"NavMeshPathExSmoothKilnTest": {"sourceTransform": "A", "targetTransform": "B"}}}
//
// The engine's way is yellow with balls at its corners, the smoothed one white with cubes.
#pragma once

#include "client/Common.h"
#include "client/scene/paths/NavMeshPathEx.h"
#include "engine/core/SceneObject.h"

namespace client {

class NavMeshPathExSmoothKilnTest : public Component {
public:
    Ref<Transform> sourceTransform, targetTransform;  // they are moved onto the ground
    NavMeshPathEx m_Path;

    void FindPath();
    void Update() override;

    BOOST_DESCRIBE_CLASS(NavMeshPathExSmoothKilnTest, (Component), (sourceTransform, targetTransform, FindPath), (), ())
};

}  // namespace client
