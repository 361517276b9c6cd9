// Virtual cameras: poses that a real camera can take. The CameraBrain on the real camera chooses among them.
//
//     SceneObject& eye = ...;  eye.AddComponent<Camera>();  eye.AddComponent<CameraBrain>();
//     VirtualCamera& behind = SceneObject::Create("Behind").AddComponent<VirtualCamera>();
//     behind.sceneObject().AddComponent<FramingFollower>().distance = 8;
//     behind.sceneObject().AddComponent<OrbitAim>();
//     behind.SetFollow(&hero.transform());
//     behind.SetPriority(20);                 // the real camera moves there smoothly
//
// The brain runs in the late hooks, after the components that control it and before those that read the camera's
// position. Such components must use the order numbers in LateOrder. Otherwise names over heads, for instance, lag one
// frame behind.
#pragma once

#include "engine/core/Signal.h"
#include "engine/core/Transform.h"
#include "engine/math/Curve.h"

namespace engine {

struct LateOrder {
    static constexpr int CameraInput = 900, CameraRig = 1000, CameraReader = 1100;
};

class VirtualCamera;

struct Lens {
    float fieldOfView = 40, nearPlane = 0.1f, farPlane = 5000;
};
BOOST_DESCRIBE_STRUCT(Lens, (), (fieldOfView, nearPlane, farPlane))

struct CameraPose {
    Vec3 position;
    Quat rotation;
    Lens lens;
};
CameraPose Blend(const CameraPose& from, const CameraPose& to, float share);

// The stages in which the pose of a virtual camera is computed, in this order.
enum class RigStage { Body = 0, Aim = 1, Noise = 2, Finalize = 3 };
BOOST_DESCRIBE_ENUM(RigStage, Body, Aim, Noise, Finalize)

// A component on a virtual camera's object that can modify the camera's pose.
class RigExtension : public Component {
public:
    // Called after each stage of computing the camera's pose; may change `pose`. A negative `delta`: without damping.
    virtual void AfterStage(VirtualCamera& camera, RigStage stage, CameraPose& pose, float delta) {}
    // Called when its camera takes over from `from`, which is null for the first camera. If it returns true, the
    // camera's next pose is computed without damping.
    virtual bool OnTransition(VirtualCamera& camera, VirtualCamera* from) { return false; }
    BOOST_DESCRIBE_CLASS(RigExtension, (Component), (), (), ())
};

class VirtualCamera : public Component {
public:
    Lens lens;

    int priority() const { return priority_; }
    void SetPriority(int priority);
    void MoveAhead();  // moves the camera before all others with the same priority, as enabling it does
    Transform* follow() const { return follow_.get(); }
    virtual void SetFollow(Transform* target) { follow_ = target; }
    Transform* lookAt() const { return lookAt_.get(); }
    virtual void SetLookAt(Transform* target) { lookAt_ = target; }
    // Returns true if the camera has a FramingFollower, but the target is gone. It then keeps its position until there
    // is a target again.
    bool isLeftAlone() const;
    // Moves the camera immediately. Its follower continues from there.
    void ForcePlacement(const Vec3& position, const Quat& rotation);

    // Returns the camera's pose, which is computed once per frame while the camera is shown or takes part in a blend.
    // Without a follower or an aim, the object's own position or rotation is used.
    const CameraPose& pose() const { return pose_; }
    void UpdatePose(float delta);
    void Invalidate() { valid_ = false; }  // the next pose is computed without damping

    void OnEnable() override;
    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(VirtualCamera, (Component), (lens), (), (priority_, follow_, lookAt_))

private:
    friend class CameraRig;
    int priority_ = 10;
    Ref<Transform> follow_, lookAt_;
    CameraPose pose_;
    bool valid_ = false;
    uint64_t aheadSince_ = 0;
    int updatedFrame_ = -1;
};

enum class BlendStyle { Cut = 0, EaseInOut = 1, EaseIn = 2, EaseOut = 3, Linear = 6, Custom = 7 };
BOOST_DESCRIBE_ENUM(BlendStyle, Cut, EaseInOut, EaseIn, EaseOut, Linear, Custom)

struct RigBlend {
    BlendStyle style = BlendStyle::EaseInOut;
    float seconds = 2;
    AnimationCurve curve;  // for Custom: the share of the new camera over the time of the blend, both from 0 to 1

    float Share(float time) const;
    bool operator==(const RigBlend& other) const;
};
BOOST_DESCRIBE_STRUCT(RigBlend, (), (style, seconds, curve))

// Sits on the object of a real camera, and shows the virtual camera with the highest priority. Among equal ones, it
// shows the one that was enabled last.
class CameraBrain : public Component {
public:
    RigBlend defaultBlend;
    Signal<void(VirtualCamera* now, VirtualCamera* before)> cameraActivated;

    VirtualCamera* activeCamera() const { return active_.get(); }
    bool isBlending() const { return blendTime_ < blend_.seconds && blend_.style != BlendStyle::Cut; }
    // Shows `pose` now, and blends from there to the active virtual camera, which isn't moved.
    void BlendFrom(const CameraPose& pose, const RigBlend& blend);
    // Returns the camera's share in the current blend; 1 if nothing else is shown.
    float ShareOf(const VirtualCamera& camera) const;

    void OnEnable() override;
    void OnDisable() override;
    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(CameraBrain, (Component), (defaultBlend), (), ())

private:
    void Activate(VirtualCamera* camera);
    void Show(const CameraPose& pose);

    Ref<VirtualCamera> active_, before_;
    CameraPose from_, shown_;
    RigBlend blend_{BlendStyle::Cut, 0, {}};
    float blendTime_ = 0;
    bool hasShown_ = false;
};

// All enabled virtual cameras and brains.
class CameraRig {
public:
    // Sorted: the first is the one to show.
    static const std::vector<VirtualCamera*>& cameras();
    static const std::vector<CameraBrain*>& brains();

private:
    friend class VirtualCamera;
    friend class CameraBrain;
    static void Sort();
};

}  // namespace engine
