// Walks where one clicks, to try out a terrain: camera effects, grass and shadows follow it as they follow a hero.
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

// What is animated.
class R4ODemoBodyParent : public Component {
public:
    Ref<Animator> m_Animator;
    void PlayAction(const std::string& state);
    void Start() override;
    BOOST_DESCRIBE_CLASS(R4ODemoBodyParent, (Component), (m_Animator, PlayAction), (), ())
};

// Animations tell it when a foot meets the ground.
class R4ODemoActorAnimatorEventReceiver : public Component {
public:
    void Foot_Ground_FrameEventBack(int effectId) {}
    BOOST_DESCRIBE_CLASS(R4ODemoActorAnimatorEventReceiver, (Component), (Foot_Ground_FrameEventBack), (), ())
};

class R4ODemoActor : public Component {
public:
    bool autoRendererLayer = true;  // casts a shadow
    Ref<CharacterController> controller;
    float MoveSpeed = 10000;  // metres a second: at once
    // Straight to the place; else as a character walks, on the ground.
    bool simpleMode = true;
    bool createMarker = false;
    int touchLayerMask = 0;

    void CreateMarker();
    bool GetHit(const Ray& ray, RaycastHit& hit) const { return Physics::Raycast(ray, 100, hit, touchLayerMask); }

    void Start() override;
    void LateUpdate() override;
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
};

// Makes whichever virtual camera is shown look at this object.
class R4ODemoCineCameraLocator : public ImmediateDrawer {
public:
    static VirtualCamera* activeCamera();
    void Update() override;
    void OnGUI() override;
    BOOST_DESCRIBE_CLASS(R4ODemoCineCameraLocator, (ImmediateDrawer), (), (), ())
};

}  // namespace client::R4OSupport::SceneNavigation
