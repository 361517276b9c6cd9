// An actor that walks to where the user clicks, for testing terrains. Camera effects, grass and shadows follow it like
// the local player.
#pragma once

#include "client/Common.h"
#include "engine/animation/Animator.h"
#include "engine/math/Shapes.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/rig/CameraRig.h"
#include "engine/ui/immediate/ImmediateDrawer.h"

namespace client::R4OSupport::SceneNavigation {

using namespace engine;

// The animated part of the actor.
class R4ODemoBodyParent : public Component {
public:
    Ref<Animator> m_Animator;
    void PlayAction(const std::string& state);
    void Start() override;
    BOOST_DESCRIBE_CLASS(R4ODemoBodyParent, (Component), (m_Animator, PlayAction), (), ())
};

// Receives the animation event of a foot that touches the ground.
class R4ODemoActorAnimatorEventReceiver : public Component {
public:
    void Foot_Ground_FrameEventBack(int effectId) {}
    BOOST_DESCRIBE_CLASS(R4ODemoActorAnimatorEventReceiver, (Component), (Foot_Ground_FrameEventBack), (), ())
};

class R4ODemoActor : public Component {
public:
    bool autoRendererLayer = true;  // moves the renderers to the layer of shadow casters
    Ref<CharacterController> controller;
    float MoveSpeed = 10000;  // metres per second; by default it arrives at once
    // If true, moves straight to the target; otherwise walks on the ground like a character.
    bool simpleMode = true;
    bool createMarker = false;
    int touchLayerMask = 0;

    void CreateMarker();
    bool GetHit(const Ray& ray, RaycastHit& hit) const { return Physics::Raycast(ray, 100, hit, touchLayerMask); }

    void Start() override;
    void LateUpdate() override;
    void OnDestroy() override;
    BOOST_DESCRIBE_CLASS(R4ODemoActor, (Component),
                         (autoRendererLayer, controller, MoveSpeed, simpleMode, createMarker, touchLayerMask,
                          CreateMarker),
                         (), ())

private:
    void StandInForHero();
    void UpdateSimple();
    void UpdateController();
    void SetTarget(const Vec3& place);
    bool IsThere() const;
    void Walk(const Vec3& step);
    void Play(const char* state);

    bool m_TargetPositionSet = false;
    Vec3 m_TargetPosition;
    Ref<R4ODemoBodyParent> m_Body;
    Ref<SceneObject> m_TargetMarker;
    std::function<bool(Vec3& center)> centerBefore_;
};

// Makes the active virtual camera follow this object and look at it.
class R4ODemoCineCameraLocator : public ImmediateDrawer {
public:
    static VirtualCamera* activeCamera();
    void Update() override;
    void OnGUI() override;
    BOOST_DESCRIBE_CLASS(R4ODemoCineCameraLocator, (ImmediateDrawer), (), (), ())
};

}  // namespace client::R4OSupport::SceneNavigation
