// The components that compute the pose of a virtual camera: a follower for the position, an aim for the rotation, and
// extensions that modify both.
#pragma once

#include "engine/core/Claimed.h"
#include "engine/render/rig/CameraRig.h"

namespace engine {

// Keeps the camera behind the tracked point, `distance` + `distanceOffset` metres away. `damping` is the time in
// seconds in which the camera makes up 99 % of a deviation: sideways, vertically, and along the view direction.
class FramingFollower : public Component {
public:
    float distance = 10, distanceOffset = 0, minimumDistance = 1, maximumDistance = 30;
    Claimed<Vec3> trackedObjectOffset;  // in the space of the followed object
    float deadZoneWidth = 0, deadZoneHeight = 0, softZoneWidth = 0.8f, softZoneHeight = 0.8f;

    const Vec3& damping() const { return damping_; }
    // Sets the damping. If all three values are 0, the next pose is computed without damping, even if the damping is
    // changed again before then.
    void SetDamping(const Vec3& damping);
    // Sets the damping for the lifetime of a claim.
    void SetDamping(const Vec3& damping, Claim<Vec3>& claim) { claim.Set(damping_, damping); }
    const Vec3& DampingBelow(const Claim<Vec3>& claim) const { return claim.Below(damping_); }
    void Snap() { snap_ = true; }  // the next pose is computed without damping
    // Claims an additional distance from the tracked point. 0 releases the claim.
    void ZoomBy(float metres, Claim<float>& claim) { metres != 0 ? claim.Set(zoom_, metres) : claim.End(); }
    float zoom() const { return zoom_; }

    // Returns the camera's new position. With a negative `delta`, it is computed without damping.
    Vec3 Follow(const Transform& target, const Quat& rotation, float delta);
    void ContinueFrom(const CameraPose& pose);

    BOOST_DESCRIBE_CLASS(FramingFollower, (Component),
                         (distance, distanceOffset, minimumDistance, maximumDistance, trackedObjectOffset,
                          deadZoneWidth, deadZoneHeight, softZoneWidth, softZoneHeight),
                         (), (damping_))

private:
    float WantedDistance() const { return distance + distanceOffset + zoom_; }
    Claimed<float> zoom_ = 0;
    Claimed<Vec3> damping_ = Vec3::one;
    Vec3 tracked_;  // the point that is in the centre of the image now
    float away_ = 0;
    bool snap_ = true;
};

struct Recentring {
    bool enabled = false;
    // the axis turns back once this has been enabled for `waitSeconds` without input, and takes `seconds` for it
    float waitSeconds = 1, seconds = 2;
};
BOOST_DESCRIBE_STRUCT(Recentring, (), (enabled, waitSeconds, seconds))

struct OrbitAxis {
    float value = 0, minimum = -180, maximum = 180, speed = 1;
    bool wrap = false;
    Recentring recentring;
    float idle = 0;  // seconds without input, while recentring is enabled

    void Add(float degrees);
    void Recentre(float center, float delta);
};
BOOST_DESCRIBE_STRUCT(OrbitAxis, (), (value, minimum, maximum, speed, wrap, recentring))

// A component that provides the player's input for turning the camera. It is asked once per frame for each axis: 0 is
// horizontal, 1 vertical.
class OrbitInput {
public:
    virtual float GetAxisValue(int axis) = 0;

protected:
    ~OrbitInput() = default;
};

// Turns the camera around its target. The horizontal value is the heading, the vertical one how far the camera looks
// down, both in degrees.
class OrbitAim : public Component {
public:
    OrbitAxis horizontal, vertical{.value = 20, .minimum = -70, .maximum = 70};

    Quat Turn(const VirtualCamera& camera, float delta);
    void LookAlong(const Quat& rotation);

    BOOST_DESCRIBE_CLASS(OrbitAim, (Component), (horizontal, vertical), (), ())
    OrbitAim() { horizontal.wrap = true; }
};

// Shifts the position of a virtual camera.
class CameraOffset : public RigExtension {
public:
    Vec3 offset;  // in the camera's space
    RigStage applyAfter = RigStage::Aim;
    void AfterStage(VirtualCamera& camera, RigStage stage, CameraPose& pose, float delta) override;
    BOOST_DESCRIBE_CLASS(CameraOffset, (RigExtension), (offset, applyAfter), (), ())
};

// A member of a TargetGroup. The group moves its own object to the weighted centre of all members.
struct GroupMember {
    Ref<Transform> target;
    float weight = 1, radius = 0;
};
BOOST_DESCRIBE_STRUCT(GroupMember, (), (target, weight, radius))
class TargetGroup : public Component {
public:
    std::vector<GroupMember> members;
    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(TargetGroup, (Component), (members), (), ())
};

}  // namespace engine
