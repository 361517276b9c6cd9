// What a virtual camera's pose is made of: a body that follows, an aim that turns, and extensions that add to it.
#pragma once

#include "engine/core/Claimed.h"
#include "engine/render/rig/CameraRig.h"

namespace engine {

// Stands behind the tracked point, as far as `distance` and its offset say. After `damping` seconds one hundredth of a
// gap is left: sideways, up and down, along the view.
class FramingFollower : public Component {
public:
    float distance = 10, distanceOffset = 0, minimumDistance = 1, maximumDistance = 30;
    Claimed<Vec3> trackedObjectOffset;  // in the space of the followed
    float deadZoneWidth = 0, deadZoneHeight = 0, softZoneWidth = 0.8f, softZoneHeight = 0.8f;

    const Vec3& damping() const { return damping_; }
    // All three zero: the next pose is there at once, even if the damping is back by then.
    void SetDamping(const Vec3& damping);
    // For as long as the claim lasts.
    void SetDamping(const Vec3& damping, Claim<Vec3>& claim) { claim.Set(damping_, damping); }
    const Vec3& DampingBelow(const Claim<Vec3>& claim) const { return claim.Below(damping_); }
    void Snap() { snap_ = true; }  // the next pose is there at once
    // So many metres farther away than its distance and offset say, until the claim ends or zooms by 0.
    void ZoomBy(float metres, Claim<float>& claim) { metres != 0 ? claim.Set(zoom_, metres) : claim.End(); }
    float zoom() const { return zoom_; }

    Vec3 Follow(const Transform& target, const Quat& rotation, float delta);  // below 0: at once
    void ContinueFrom(const CameraPose& pose);

    BOOST_DESCRIBE_CLASS(FramingFollower, (Component),
                         (distance, distanceOffset, minimumDistance, maximumDistance, trackedObjectOffset,
                          deadZoneWidth, deadZoneHeight, softZoneWidth, softZoneHeight),
                         (), (damping_))

private:
    float WantedDistance() const { return distance + distanceOffset + zoom_; }
    Claimed<float> zoom_ = 0;
    Claimed<Vec3> damping_ = Vec3::one;
    Vec3 tracked_;  // where the picture's middle is now
    float away_ = 0;
    bool snap_ = true;
};

struct Recentring {
    bool enabled = false;
    float waitSeconds = 1, seconds = 2;  // without input for so long, then back in so long
};
BOOST_DESCRIBE_STRUCT(Recentring, (), (enabled, waitSeconds, seconds))

struct OrbitAxis {
    float value = 0, minimum = -180, maximum = 180, speed = 1;
    bool wrap = false;
    Recentring recentring;
    float idle = 0;  // seconds without input

    void Add(float degrees);
    void Recentre(float center, float delta);
};
BOOST_DESCRIBE_STRUCT(OrbitAxis, (), (value, minimum, maximum, speed, wrap, recentring))

// A component that says how far to turn in this frame: axis 0 horizontal, 1 vertical. Asked once a frame for each.
class OrbitInput {
public:
    virtual float GetAxisValue(int axis) = 0;

protected:
    ~OrbitInput() = default;
};

// Turns around the followed: the horizontal value is the heading, the vertical one how far it looks down from above.
class OrbitAim : public Component {
public:
    OrbitAxis horizontal, vertical{.value = 20, .minimum = -70, .maximum = 70};

    Quat Turn(const VirtualCamera& camera, float delta);
    void LookAlong(const Quat& rotation);

    BOOST_DESCRIBE_CLASS(OrbitAim, (Component), (horizontal, vertical), (), ())
    OrbitAim() { horizontal.wrap = true; }
};

// Moves the finished place.
class CameraOffset : public RigExtension {
public:
    Vec3 offset;  // in the camera's space
    RigStage applyAfter = RigStage::Aim;
    void AfterStage(VirtualCamera& camera, RigStage stage, CameraPose& pose, float delta) override;
    BOOST_DESCRIBE_CLASS(CameraOffset, (RigExtension), (offset, applyAfter), (), ())
};

// Members that are looked at together: the group stands in their middle.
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
