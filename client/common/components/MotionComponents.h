// Small components that keep something moving, the clock included.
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
    Vec3 RotationSpeed;  // degrees a second about each axis
    Placement RotationSpace = Placement::Local;
    void Update() override;
    BOOST_DESCRIBE_CLASS(EasyRotation, (Component), (RotationSpeed, RotationSpace), (), ())
};

// Circles around a node, or around its own place among its siblings.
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
    bool fixedUpdate = false, resetToOneOnDisable = false;  // not reset: the game goes on at this pace
    void Update() override;
    void FixedUpdate() override;
    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(EasyTimeScale, (Component), (timeScale, fixedUpdate, resetToOneOnDisable), (), ())

private:
    Claim<float> pace_;
};

class TimeScaleProperty : public Component {
public:
    float timeScale = 1;  // animated
    void LateUpdate() override;
    void OnDisable() override { pace_.End(); }
    BOOST_DESCRIBE_CLASS(TimeScaleProperty, (Component), (timeScale), (), ())

private:
    Claim<float> pace_;
};

// An animation's parameter drives the game's time.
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

// Trails behind another node and turns after it.
class MoveSmoothDamp : public Component {
public:
    float translateSmoothTime = 0.3f;  // below 0: stays where it is
    Vec3 translateSmoothVelocity;
    float maxDegreesDelta = 1;             // a frame
    float rotationCorretionMagnitude = 1;  // from so far on it only looks ahead; below 0: doesn't turn
    Ref<Transform> m_ParentNode;
    Ref<Transform> m_ThisNode;  // its own when none is set
    void Awake() override;
    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(MoveSmoothDamp, (Component),
                         (translateSmoothTime, translateSmoothVelocity, maxDegreesDelta, rotationCorretionMagnitude,
                          m_ParentNode, m_ThisNode),
                         (), ())
};

// Follows a node's height in steps.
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

// Moves a node nearer or farther so that it looks equally high at another field of view.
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

// The mouse wheel moves it along its forward direction.
class MoveTransformInForwardDirWithMouse : public Component {
public:
    float moveSpeed = 30;
    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(MoveTransformInForwardDirWithMouse, (Component), (moveSpeed), (), ())
};

// Moves members of other components, by name, along curves.
struct AnimationCurveReflectionData {
    enum class TweenValueValueType { noneValue = 0, floatValue = 1, colorValue = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(TweenValueValueType, noneValue, floatValue, colorValue)
    enum class TweenValueType { none = 0, field = 1, property = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(TweenValueType, none, field, property)

    AnimationCurve m_AnimationCurve;
    WrapMode m_AnimationCurvePreWrapMode = WrapMode::Default, m_AnimationCurvePostWrapMode = WrapMode::Default;
    std::vector<Color> colorArray;  // the first two are blended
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

// Tells how the screen is held, at first and whenever it changes.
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
