// Small components for objects in scenes: staying on the ground, following the player, being activated when the map has
// loaded.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace client {

// Keeps its object on the ground, or tilts it to match the slope.
class GroundDetection : public Component {
public:
    enum class DetectMode { None = 0, DetectPos = 1, DetectNormal = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(DetectMode, None, DetectPos, DetectNormal)

    DetectMode detectMode = DetectMode::None;
    Vec3 offset;

    void LateUpdate() override;
    void OnDisable() override { m_EnableUpdate = false; }

    BOOST_DESCRIBE_CLASS(GroundDetection, (Component), (detectMode, offset, m_EnableUpdate), (), ())
    // Set to false when the component is disabled. The object then stays at its position, even if the component is
    // enabled again.
    bool m_EnableUpdate = true;

private:
    // The local position that this component has set last, and the `offset` that it includes. Along the axes on which
    // nobody has moved the object since, the offset isn't added again.
    Vec3 placed_, shift_;
};

// Follows the local player along the chosen axes.
class PlayerPositionSync : public Component {
public:
    bool syncX = false, syncY = false, syncZ = false;
    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(PlayerPositionSync, (Component), (syncX, syncY, syncZ), (), ())
};

class SceneLoadAction : public Component {
public:
    std::vector<Ref<SceneObject>> gameObjectArray;
    void ActiveWhenLoad();
    BOOST_DESCRIBE_CLASS(SceneLoadAction, (Component), (gameObjectArray, ActiveWhenLoad), (), ())
};

}  // namespace client
