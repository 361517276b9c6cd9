#include "engine/render/rig/RigStages.h"

#include "engine/core/SceneObject.h"
#include "engine/render/Render.h"

namespace engine {

// ---- FramingFollower

void FramingFollower::SetDamping(const Vec3& damping) {
    damping_ = damping;
    if (damping == Vec3::zero) Snap();
}

// Returns the share of a gap that is closed in `delta` seconds.
static float Closed(float damping, float delta) {
    return damping <= 0 ? 1 : 1 - std::pow(0.01f, delta / damping);
}

// Returns how far the tracked point may move from the image's centre before the camera follows: sideways and
// vertically, in metres.
static Vec2 DeadZone(const FramingFollower& body, float away) {
    if (body.deadZoneWidth <= 0 && body.deadZoneHeight <= 0) return {};
    const VirtualCamera* camera = body.GetComponent<VirtualCamera>();
    const float up = std::max(0.0f, away) * std::tan((camera ? camera->lens : Lens()).fieldOfView * kDegToRad / 2);
    const float across = up * float(Render::screenWidth()) / float(std::max(1, Render::screenHeight()));
    return {std::max(0.0f, body.deadZoneWidth) * across, std::max(0.0f, body.deadZoneHeight) * up};
}
static float Beyond(float gap, float free) {
    return gap - std::clamp(gap, -free, free);
}

Vec3 FramingFollower::Follow(const Transform& target, const Quat& rotation, float delta) {
    const Vec3 wanted = target.position() + target.rotation() * trackedObjectOffset.get();
    const float wantedAway = WantedDistance();
    if (std::exchange(snap_, false) || delta < 0) {
        tracked_ = wanted;
        away_ = wantedAway;
    } else {
        const Vec3 gap = rotation.inverse() * (wanted - tracked_);
        const Vec2 free = DeadZone(*this, away_);
        const Vec3& damping = damping_;
        tracked_ += rotation * Vec3{Beyond(gap.x, free.x) * Closed(damping.x, delta),
                                    Beyond(gap.y, free.y) * Closed(damping.y, delta), gap.z * Closed(damping.z, delta)};
        away_ += (wantedAway - away_) * Closed(damping.z, delta);
    }
    return tracked_ - rotation.forward() * away_;
}

void FramingFollower::ContinueFrom(const CameraPose& pose) {
    away_ = WantedDistance();
    tracked_ = pose.position + pose.rotation.forward() * away_;
    snap_ = false;
}

// ---- OrbitAim

void OrbitAxis::Add(float degrees) {
    idle = degrees == 0 ? idle : 0;
    value += degrees;
    value = wrap && maximum > minimum ? minimum + Repeat(value - minimum, maximum - minimum)
                                      : std::clamp(value, minimum, std::max(minimum, maximum));
}

// The strength with which it turns grows within a second, each time that it has to set out, and fades quickly once
// recentring is disabled.
void OrbitAxis::Recentre(float center, float delta) {
    const float wait = recentring.waitSeconds;
    idle = recentring.enabled ? idle + delta : std::max(0.0f, std::min(idle, wait + 1) - 4 * delta);
    const float strength = Clamp01(idle - wait), gap = wrap ? DeltaAngle(value, center) : center - value;
    if (strength == 0) return;
    const float kept = std::abs(gap) < 1 ? wait : idle;
    Add(gap * Closed(recentring.seconds, delta) * strength);
    idle = kept;
}

Quat OrbitAim::Turn(const VirtualCamera& camera, float delta) {
    OrbitInput* input = sceneObject().GetComponent<OrbitInput>();
    const float across = input ? input->GetAxisValue(0) : 0, up = input ? input->GetAxisValue(1) : 0;
    horizontal.Add(across * horizontal.speed);
    vertical.Add(-up * vertical.speed);
    if (camera.follow()) {
        horizontal.Recentre(Heading(camera.follow()->forward()), delta);
        vertical.Recentre((vertical.minimum + vertical.maximum) / 2, delta);
    }
    return Quat::Euler(vertical.value, horizontal.value, 0);
}

void OrbitAim::LookAlong(const Quat& rotation) {
    const Vec3 angles = rotation.euler();
    horizontal.Add(DeltaAngle(horizontal.value, angles.y));
    vertical.Add(DeltaAngle(vertical.value, angles.x));
}

// ---- CameraOffset and TargetGroup

void CameraOffset::AfterStage(VirtualCamera& camera, RigStage stage, CameraPose& pose, float) {
    if (stage == applyAfter && !camera.isLeftAlone()) pose.position += pose.rotation * offset;
}

void TargetGroup::LateUpdate() {
    Vec3 sum;
    float weights = 0;
    for (const GroupMember& member : members) {
        if (!member.target || !(member.weight > 0)) continue;
        sum += member.target->position() * member.weight;
        weights += member.weight;
    }
    if (weights > 0) transform().SetPosition(sum / weights);
}

}  // namespace engine
