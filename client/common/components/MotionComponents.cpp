#include "client/common/components/MotionComponents.h"

#include "engine/input/Input.h"

namespace client {

void EasyRotation::Update() {
    transform().Rotate(RotationSpeed * Time::delta(), RotationSpace);
}

void EasyRotationAxis::Update() {
    m_AroundAngle += Time::delta() * AroundSpeed;
    const Vec3 place = Quat::AngleAxis(m_AroundAngle, AroundAxis) * (Vec3::forward * AroundRadius) + AroundOffset;
    if (m_localMode)
        transform().SetLocalPosition(place);
    else
        transform().SetPosition(TargetTransform->position() + place);
    if (AxisMode == enumAxisMode::eRotateSelfAndAround) EasyRotation::Update();
}

void EasyTimeScale::Update() {
    if (!fixedUpdate) Time::SetScale(timeScale, pace_);
}
void EasyTimeScale::FixedUpdate() {
    if (fixedUpdate) Time::SetScale(timeScale, pace_);
}
void EasyTimeScale::OnDisable() {
    if (pace_ && !resetToOneOnDisable) Time::SetScale(timeScale);
    pace_.End();
}

void TimeScaleProperty::LateUpdate() {
    Time::SetScale(timeScale, pace_);
}

void TimeScaleUpdateWithAnimatorCurve::Update() {
    if (m_Animator) Time::SetScale(m_Animator->GetFloat(paramaterName), pace_);
}

void MoveSmoothDamp::Awake() {
    if (!m_ThisNode) m_ThisNode = &transform();
}

void MoveSmoothDamp::LateUpdate() {
    const Vec3 goal = m_ParentNode->position();
    if (translateSmoothTime >= 0)
        m_ThisNode->SetPosition(SmoothDamp(m_ThisNode->position(), goal, translateSmoothVelocity, translateSmoothTime,
                                           std::numeric_limits<float>::infinity(), Time::delta()));
    if (rotationCorretionMagnitude < 0) return;
    const Vec3 ahead = goal - m_ThisNode->position();
    const Quat turned =
        Lerp(m_ParentNode->rotation(), Quat::LookRotation(ahead), Clamp01(ahead.length() / rotationCorretionMagnitude));
    m_ThisNode->SetRotation(RotateTowards(m_ThisNode->rotation(), turned, maxDegreesDelta));
}

void FollowPositionY::LateUpdate() {
    const float y = followNode->position().y + offset;
    if (std::abs(_preY - y) <= _threshold) return;
    _preY = y;
    const Vec3 position = transform().position();
    transform().SetPosition({position.x, y, position.z});
}

void KeepHeightAdjustDistanceWithFOV::Start() {
    m_ReferemceHeight = std::tan(referemceFOV / 2 * kDegToRad) * targetTransform->localPosition().z;
}

void KeepHeightAdjustDistanceWithFOV::CaculateDistanceWithFOV(float fov) {
    Vec3 place = targetTransform->localPosition();
    place.z = m_ReferemceHeight / std::tan(fov / 2 * kDegToRad);
    targetTransform->SetLocalPosition(place);
}

void MoveTransformInForwardDirWithMouse::LateUpdate() {
    transform().Translate(Vec3::forward * (Input::Axis("Mouse ScrollWheel") * moveSpeed));
}

void AnimationCurveReflection::Awake() {
    for (AnimationCurveReflectionData& data : m_AnimationCurveReflectionData) {
        data.m_AnimationCurve.preWrapMode = data.m_AnimationCurvePreWrapMode;
        data.m_AnimationCurve.postWrapMode = data.m_AnimationCurvePostWrapMode;
    }
}

void AnimationCurveReflection::Update() {
    using Data = AnimationCurveReflectionData;
    m_TimePassed += Time::delta();
    for (const Data& data : m_AnimationCurveReflectionData) {
        if (data.m_TweenValueType == Data::TweenValueType::none || !data.m_Target) continue;
        const float value = data.m_AnimationCurve.Evaluate(m_TimePassed);
        if (data.m_TweenValueValueType != Data::TweenValueValueType::colorValue)
            SetMember(*data.m_Target, data.m_TweenValueName, value);
        else if (data.colorArray.size() >= 2)
            SetMember(*data.m_Target, data.m_TweenValueName, Lerp(data.colorArray[0], data.colorArray[1], value));
    }
}

void CheckScreenOrientation::Tell() {
    currenOrientation = DeviceInfo::orientation;
    if (updateScreenOrientation) updateScreenOrientation(currenOrientation);
}

void CheckScreenOrientation::Awake() {
    sceneObject().KeepAcrossScenes();
    Tell();
}

void CheckScreenOrientation::Update() {
    if (DeviceInfo::orientation != currenOrientation) Tell();
}

}  // namespace client
