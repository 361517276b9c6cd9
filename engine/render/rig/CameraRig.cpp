/*
 * Chooses the virtual camera to show and moves the real one to its pose. Enabled virtual cameras
 * enter a shared list that is kept sorted, with the one to show at the front. In `LateUpdate`,
 * each CameraBrain compares that front with its active camera, calls `Activate` if it has changed,
 * lets the virtual camera compute its pose, blends it with the previous one if needed, and gives
 * the result to `Show`. The list must be sorted again whenever a priority or the order of arrival
 * changes.
 */
#include "engine/render/rig/CameraRig.h"

#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/rig/RigStages.h"

namespace engine {

static std::vector<VirtualCamera*> liveCameras;
static std::vector<CameraBrain*> liveBrains;

const std::vector<VirtualCamera*>& CameraRig::cameras() {
    return liveCameras;
}
const std::vector<CameraBrain*>& CameraRig::brains() {
    return liveBrains;
}

// The highest priority comes first, and among equals the camera that was moved ahead last.
void CameraRig::Sort() {
    std::sort(liveCameras.begin(), liveCameras.end(), [](const VirtualCamera* a, const VirtualCamera* b) {
        return std::pair(a->priority_, a->aheadSince_) > std::pair(b->priority_, b->aheadSince_);
    });
}

CameraPose Blend(const CameraPose& from, const CameraPose& to, float share) {
    auto mix = [share](float a, float b) { return a + (b - a) * share; };
    // A custom curve may leave the range from 0 to 1, so position and lens are extrapolated rather
    // than cut off.
    return {LerpUnclamped(from.position, to.position, share),
            Slerp(from.rotation, to.rotation, share),
            {mix(from.lens.fieldOfView, to.lens.fieldOfView), mix(from.lens.nearPlane, to.lens.nearPlane),
             mix(from.lens.farPlane, to.lens.farPlane)}};
}

// ---- virtual cameras

void VirtualCamera::OnEnable() {
    // The old pose may be far away by now, so the first update after enabling must not be damped
    // from it.
    valid_ = false;
    liveCameras.push_back(this);
    MoveAhead();
}
void VirtualCamera::OnDisable() {
    std::erase(liveCameras, this);
}

void VirtualCamera::SetPriority(int priority) {
    priority_ = priority;
    CameraRig::Sort();
}
void VirtualCamera::MoveAhead() {
    static uint64_t counter = 0;
    // The counter never gives the same number twice, so cameras that have been enabled can't tie
    // and the order is definite even with an unstable sort.
    aheadSince_ = ++counter;
    CameraRig::Sort();
}

// Sets the transform, the pose and the state of the aim and the follower together. If one were
// left out, the next update would start from the old view.
void VirtualCamera::ForcePlacement(const Vec3& position, const Quat& rotation) {
    transform().SetPosition(position);
    transform().SetRotation(rotation);
    pose_.position = position;
    pose_.rotation = rotation;
    valid_ = true;
    if (auto* aim = sceneObject().GetComponent<OrbitAim>()) aim->LookAlong(rotation);
    if (auto* body = sceneObject().GetComponent<FramingFollower>()) body->ContinueFrom(pose_);
}

bool VirtualCamera::isLeftAlone() const {
    return !follow_ && GetComponent<FramingFollower>();
}

void VirtualCamera::UpdatePose(float delta) {
    // Several brains, or both sides of a blend, may ask for the same camera in a frame. Only the
    // first call computes, since another would apply damping and extensions twice.
    if (std::exchange(updatedFrame_, Time::frameCount()) == Time::frameCount()) return;
    // turns the damping off, since there is no previous pose from which the camera could move on
    if (!valid_) delta = -1;
    valid_ = true;
    auto* body = sceneObject().GetComponent<FramingFollower>();
    auto* aim = sceneObject().GetComponent<OrbitAim>();
    CameraPose pose{transform().position(), transform().rotation(), lens};
    // The follower places the camera behind its target along the view direction, so the rotation is computed first.
    if (aim && aim->enabled())
        pose.rotation = aim->Turn(*this, std::max(0.0f, delta));
    else if (lookAt_ && !body)
        pose.rotation = Quat::LookRotation(lookAt_->position() - pose.position);
    auto tell = [&](RigStage stage) {
        for (RigExtension* extension : sceneObject().GetComponents<RigExtension>())
            if (extension->activeAndEnabled()) extension->AfterStage(*this, stage, pose, delta);
    };
    // Without a follower, the pose starts from the transform's own position. That position isn't
    // written back below, or the shifts that extensions add would pile up from frame to frame.
    const bool follows = body && body->enabled() && follow_;
    if (follows) pose.position = body->Follow(*follow_, pose.rotation, delta);
    tell(RigStage::Body);
    tell(RigStage::Aim);
    // The object's transform doesn't include what later stages add, such as shakes; only the image does.
    if (follows) transform().SetPosition(pose.position);
    transform().SetRotation(pose.rotation);
    tell(RigStage::Noise);
    tell(RigStage::Finalize);
    // The finished pose includes the later stages, so it can differ from the transform. The brain
    // shows this one.
    pose_ = pose;
}

// ---- CameraBrain

bool RigBlend::operator==(const RigBlend& other) const {
    const auto parts = [](const RigBlend& one) {
        return std::tuple(one.style, one.seconds, one.curve.preWrapMode, one.curve.postWrapMode);
    };
    return parts(*this) == parts(other) &&
           std::ranges::equal(curve.keys, other.curve.keys, [](const Keyframe& a, const Keyframe& b) {
               // Compares bytes, not numbers: 0.0 and -0.0 count as different, while a NaN equals
               // its own copy.
               return std::memcmp(&a, &b, sizeof(Keyframe)) == 0;
           });
}
// Turns the time since the start into the share of the new camera. A quarter of the way, EaseInOut
// gives 0.0625 * 2.5 = 0.16 and EaseOut 0.44. A length of 0 counts as finished.
float RigBlend::Share(float time) const {
    const float t = seconds > 0 ? Clamp01(time / seconds) : 1;
    switch (style) {
        case BlendStyle::Cut:
            return 1;
        case BlendStyle::EaseInOut:
            return t * t * (3 - 2 * t);
        case BlendStyle::EaseIn:
            return t * t;
        case BlendStyle::EaseOut:
            return 1 - (1 - t) * (1 - t);
        case BlendStyle::Custom:
            return curve.keys.empty() ? t : curve.Evaluate(t);
        case BlendStyle::Linear:
            break;
    }
    return t;
}

void CameraBrain::OnEnable() {
    liveBrains.push_back(this);
}
void CameraBrain::OnDisable() {
    std::erase(liveBrains, this);
}

// Clamped, because a custom curve may overshoot. At a share of 0.3, the previous camera gets 0.7.
// After an interrupted blend there is no previous camera, so the shares add up to less than 1
// until the blend ends.
float CameraBrain::ShareOf(const VirtualCamera& camera) const {
    const float share = isBlending() ? Clamp01(blend_.Share(blendTime_)) : 1;
    if (active_.get() == &camera) return share;
    return before_.get() == &camera ? 1 - share : 0;
}

void CameraBrain::Activate(VirtualCamera* camera) {
    VirtualCamera* before = active_.get();
    for (RigExtension* extension : camera->sceneObject().GetComponents<RigExtension>())
        if (extension->activeAndEnabled() && extension->OnTransition(*camera, before)) camera->Invalidate();
    // Has to be read before `blend_` is replaced, as it asks about the blend that is being
    // interrupted.
    const bool wasBlending = isBlending();
    // The very first camera is always cut to, since no pose has been shown that a blend could
    // start from.
    const bool blend = hasShown_ && defaultBlend.style != BlendStyle::Cut && defaultBlend.seconds > 0;
    blend_ = blend ? defaultBlend : RigBlend{BlendStyle::Cut, 0, {}};
    // If a blend is interrupted, the next one starts from the pose that is shown now.
    before_ = wasBlending ? nullptr : before;
    // Serves as the start if there is no previous camera or it is disabled. Otherwise `LateUpdate`
    // replaces it with that camera's current pose.
    from_ = shown_;
    blendTime_ = 0;
    active_ = camera;
    // Fires last, so listeners find the new state complete and may start a blend of their own with
    // `BlendFrom`.
    cameraActivated.Fire(camera, before);
}

void CameraBrain::BlendFrom(const CameraPose& pose, const RigBlend& blend) {
    before_ = nullptr;
    from_ = pose;
    blend_ = blend;
    blendTime_ = -Time::delta();  // the next LateUpdate shows exactly `pose`
}

void CameraBrain::LateUpdate() {
    if (liveCameras.empty()) return;
    if (liveCameras.front() != active_.get()) Activate(liveCameras.front());
    VirtualCamera* active = active_.get();
    if (!active) return;  // a listener has destroyed the virtual camera
    active->UpdatePose(Time::delta());
    CameraPose pose = active->pose();
    if (blend_.style != BlendStyle::Cut) {
        blendTime_ += Time::delta();
        if (VirtualCamera* before = before_.get(); before && before->activeAndEnabled()) {
            // The previous camera goes on moving during the blend, so the start of the blend moves
            // with it instead of freezing.
            before->UpdatePose(Time::delta());
            from_ = before->pose();
        }
        pose = Blend(from_, pose, blend_.Share(blendTime_));
        // Ends the blend only after this frame's pose has been mixed. From the next frame on, the
        // active camera's pose is shown as it is.
        if (blendTime_ >= blend_.seconds) blend_.style = BlendStyle::Cut;
    }
    Show(pose);
}

// Remembers the pose as the start of a later blend, then moves this object and sets the lens of
// the Camera on or below it.
void CameraBrain::Show(const CameraPose& pose) {
    shown_ = pose;
    hasShown_ = true;
    Camera* camera = sceneObject().GetComponentInChildren<Camera>(true);
    // Virtual cameras can be children of this object. They control it, so they mustn't be moved along with it.
    static std::vector<std::tuple<Transform*, Vec3, Quat>> below;  // static to reuse its memory
    // The places of the virtual cameras below are noted before the move and restored after it.
    // Otherwise each would be shifted by its own result and drift further every frame.
    below.clear();
    for (VirtualCamera* each : liveCameras)
        if (&each->transform() != &transform() && each->transform().IsChildOf(transform()))
            below.emplace_back(&each->transform(), each->transform().position(), each->transform().rotation());
    transform().SetPosition(pose.position);
    transform().SetRotation(pose.rotation);
    for (const auto& [object, position, rotation] : below) {
        object->SetPosition(position);
        object->SetRotation(rotation);
    }
    if (!camera) return;
    camera->fieldOfView = pose.lens.fieldOfView;
    camera->nearPlane = pose.lens.nearPlane;
    camera->farPlane = pose.lens.farPlane;
}

}  // namespace engine
