// Small components that keep objects moving or control the speed of time.
#pragma once

#include "client/Common.h"
#include "engine/animation/Animator.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/math/Color.h"
#include "engine/math/Curve.h"
#include "engine/platform/DeviceInfo.h"

namespace client {

class EasyRotation : public Component {
public:
    Vec3 RotationSpeed;  // degrees per second around each axis
    Placement RotationSpace = Placement::Local;
    void Update() override;
    BOOST_DESCRIBE_CLASS(EasyRotation, (Component), (RotationSpeed, RotationSpace), (), ())
};

// Moves its node in a circle around TargetTransform or, if that is null, around the node's parent.
class EasyRotationAxis : public EasyRotation {
public:
    enum class enumAxisMode { eRotateAround = 0, eRotateSelfAndAround = 1 };
    BOOST_DESCRIBE_NESTED_ENUM(enumAxisMode, eRotateAround, eRotateSelfAndAround)
    Ref<Transform> TargetTransform;
    float AroundSpeed = 0, AroundRadius = 1;
    Vec3 AroundOffset, AroundAxis = Vec3::up;
    enumAxisMode AxisMode = enumAxisMode::eRotateAround;
    void Awake() override { m_localMode = !TargetTransform; }
    void Update() override;
    BOOST_DESCRIBE_CLASS(EasyRotationAxis, (EasyRotation),
                         (TargetTransform, AroundSpeed, AroundRadius, AroundOffset, AroundAxis, AxisMode), (), ())

private:
    float m_AroundAngle = 0;
    bool m_localMode = false;
};

class EasyTimeScale : public Component {
public:
    float timeScale = 1;
    // If resetToOneOnDisable isn't set, the game's time scale stays as it is when the component is disabled.
    bool fixedUpdate = false, resetToOneOnDisable = false;
    void Update() override;
    void FixedUpdate() override;
    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(EasyTimeScale, (Component), (timeScale, fixedUpdate, resetToOneOnDisable), (), ())

private:
    Claim<float> pace_;
};

class TimeScaleProperty : public Component {
public:
    float timeScale = 1;  // the game's time scale; an animation changes this value
    void LateUpdate() override;
    void OnDisable() override { pace_.End(); }
    BOOST_DESCRIBE_CLASS(TimeScaleProperty, (Component), (timeScale), (), ())

private:
    Claim<float> pace_;
};

// Controls the game's time scale by an animator parameter.
class TimeScaleUpdateWithAnimatorCurve : public Component {
public:
    std::string paramaterName = "timeScale";
    void Start() override { m_Animator = GetComponent<Animator>(); }
    void Update() override;
    void OnDisable() override { pace_.End(); }
    BOOST_DESCRIBE_CLASS(TimeScaleUpdateWithAnimatorCurve, (Component), (paramaterName), (), ())

private:
    Claim<float> pace_;
    Ref<Animator> m_Animator;
};

// Follows another node with a smooth delay and turns towards it.
class MoveSmoothDamp : public Component {
public:
    float translateSmoothTime = 0.3f;  // in seconds; a negative value disables moving
    Vec3 translateSmoothVelocity;
    float maxDegreesDelta = 1;  // largest turn per frame, in degrees
    // At this distance from the followed node or farther away, the node turns towards it. The nearer it is, the more it
    // takes on the followed node's rotation instead. A negative value disables turning.
    float rotationCorretionMagnitude = 1;
    Ref<Transform> m_ParentNode;
    Ref<Transform> m_ThisNode;  // the node that moves; if null, the component's own
    void Awake() override;
    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(MoveSmoothDamp, (Component),
                         (translateSmoothTime, translateSmoothVelocity, maxDegreesDelta, rotationCorretionMagnitude,
                          m_ParentNode, m_ThisNode),
                         (), ())
};

// Follows the height of another node, but only moves when that height has changed by more than `_threshold`.
class FollowPositionY : public Component {
public:
    float offset = 0;
    Ref<Transform> followNode;
    float _threshold = 0.3f;
    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(FollowPositionY, (Component), (offset, followNode, _threshold), (), ())

private:
    float _preY = std::numeric_limits<float>::lowest();
};

// Adjusts a node's distance from the camera so that its size on the screen stays the same when the field of view
// changes.
class KeepHeightAdjustDistanceWithFOV : public Component {
public:
    Ref<Transform> targetTransform;
    float referemceFOV = 50;  // degrees
    void Start() override;
    void CaculateDistanceWithFOV(float fov);
    BOOST_DESCRIBE_CLASS(KeepHeightAdjustDistanceWithFOV, (Component),
                         (targetTransform, referemceFOV, CaculateDistanceWithFOV), (), ())

private:
    float m_ReferemceHeight = 0;
};

// The mouse wheel moves the node along its forward direction.
class MoveTransformInForwardDirWithMouse : public Component {
public:
    float moveSpeed = 30;
    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(MoveTransformInForwardDirWithMouse, (Component), (moveSpeed), (), ())
};

// Describes how a curve animates a member of another component. The member is found by its name.
struct AnimationCurveReflectionData {
    enum class TweenValueValueType { noneValue = 0, floatValue = 1, colorValue = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(TweenValueValueType, noneValue, floatValue, colorValue)
    enum class TweenValueType { none = 0, field = 1, property = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(TweenValueType, none, field, property)

    AnimationCurve m_AnimationCurve;
    WrapMode m_AnimationCurvePreWrapMode = WrapMode::Default, m_AnimationCurvePostWrapMode = WrapMode::Default;
    std::vector<Color> colorArray;  // the curve blends between the first two colours
    Ref<Component> m_Target;
    std::string m_TweenValueName;
    TweenValueType m_TweenValueType = TweenValueType::none;
    TweenValueValueType m_TweenValueValueType = TweenValueValueType::noneValue;
};
BOOST_DESCRIBE_STRUCT(AnimationCurveReflectionData, (),
                      (m_AnimationCurve, m_AnimationCurvePreWrapMode, m_AnimationCurvePostWrapMode, colorArray,
                       m_Target, m_TweenValueName, m_TweenValueType, m_TweenValueValueType))

class AnimationCurveReflection : public Component {
public:
    std::vector<AnimationCurveReflectionData> m_AnimationCurveReflectionData;
    void Awake() override;
    void Update() override;
    BOOST_DESCRIBE_CLASS(AnimationCurveReflection, (Component), (m_AnimationCurveReflectionData), (), ())

private:
    float m_TimePassed = 0;
};

// Reports the screen's orientation, initially and whenever it changes.
class CheckScreenOrientation : public Component {
public:
    static inline std::function<void(ScreenOrientation)> updateScreenOrientation;
    void Awake() override;
    void Update() override;
    BOOST_DESCRIBE_CLASS(CheckScreenOrientation, (Component), (), (), ())

private:
    void Tell();
    ScreenOrientation currenOrientation{};
};

}  // namespace client
