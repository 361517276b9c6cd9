// Small things that scenes hang on their objects: what stays on the ground, what goes with the player, what comes on
// with the map.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace client {

// Stands on the ground, or leans as it does.
class GroundDetection : public Component {
public:
    enum class DetectMode { None = 0, DetectPos = 1, DetectNormal = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(DetectMode, None, DetectPos, DetectNormal)

    DetectMode detectMode = DetectMode::None;
    Vec3 offset;

    void LateUpdate() override;
    void OnDisable() override { m_EnableUpdate = false; }

    BOOST_DESCRIBE_CLASS(GroundDetection, (Component), (detectMode, offset, m_EnableUpdate), (), ())
    bool m_EnableUpdate = true;  // once off, it stays where it is

private:
    // Where it was put last, below its parent, and how far beside the place itself.
    std::optional<Vec3> placed_;
    Vec3 shift_;
};

// Goes with the local player along the chosen axes.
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
