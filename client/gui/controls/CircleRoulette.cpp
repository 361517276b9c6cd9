#include "client/gui/controls/CircleRoulette.h"

#include "engine/core/Time.h"

namespace client {

void CircleRoulette::Start() {
    if (m_RouleetGroup)
        for (Transform* child : m_RouleetGroup->transform().children()) GoList.emplace_back(&child->sceneObject());
    ChangeTotalAngle();
}

SceneObject* CircleRoulette::Prize(int index) const {
    return index >= 0 && index < int(GoList.size()) ? GoList[size_t(index)].get() : nullptr;
}

void CircleRoulette::SetAwardIndex(int AIndex) {
    ChangeTotalAngle();
    AwardIndex = AIndex - 1;
    realTargetAngle_.reset();
    StartTurn();
}

float CircleRoulette::GetRealTurnAngle() const {
    const SceneObject* prize = Prize(AwardIndex);
    const float to = prize ? prize->transform().localEulerAngles().z : 0,
                from = m_Pointer ? m_Pointer->transform().localEulerAngles().z : 0,
                way = Repeat((to - from) * float(Direction), 360);
    return way < 0.01f ? way + 360 : way;  // always forwards, if necessary by a full turn
}

void CircleRoulette::Update() {
    if (!Trigger || Roll(AngleNum, TargetAngleNum, RollSpeed)) return;
    if (!realTargetAngle_) {
        realTargetAngle_ = GetRealTurnAngle();
        RealAngleNum = 0;
    }
    if (Roll(RealAngleNum, *realTargetAngle_, RealRollSpeed)) return;
    ResetTurn();
    CallLuaFunc(winlua ? &winlua->sceneObject() : nullptr, AwardIndex, EndCallBack);
}

// Turns the pointer by one step; the last step ends exactly at the target. Returns false if it was already there.
bool CircleRoulette::Roll(float& done, float target, float speed) {
    const float left = target - done;
    if (!(left > 0)) return false;
    const float step = speed > 0 ? std::min(speed, left) : left;
    done = step == left ? target : done + step;
    if (!m_Pointer) return true;
    Transform& pointer = m_Pointer->transform();
    pointer.SetLocalEulerAngles({0, 0, pointer.localEulerAngles().z + step * float(Direction)});
    return true;
}

void CircleRoulette::ResetTurn() {
    Trigger = false;
    CarryCounter();
    realTargetAngle_.reset();
    RealAngleNum = 0;
}

// Sets the angle from which the next run counts its full turns: `StartAngle` or, without RollNeedInit, the angle by
// which this run went beyond a full turn.
void CircleRoulette::CarryCounter() {
    const float past = RealAngleNum + (Rolltime == 0 ? AngleNum : 0);
    AngleNum = RollNeedInit ? StartAngle : past >= 360 ? past - 360 : past;
}

void CircleRoulette::ResetTheRoulette() {
    Trigger = false;
    PointTowards(0);
    realTargetAngle_.reset();
    RealAngleNum = 0;
    AngleNum = StartAngle;
}

// Turns the pointer only part of the way to a prize; that part grows with the time since the program started.
void CircleRoulette::PointTowards(int index) {
    if (!m_Pointer) return;
    m_Pointer->transform().SetLocalRotation(Quat::identity);
    if (const SceneObject* prize = Prize(index))
        m_Pointer->transform().SetRotation(
            Slerp(Quat::identity, prize->transform().rotation(), std::min(0.005f * Time::time(), 1.0f)));
}

void CircleRoulette::CallLuaFunc(SceneObject* go, int index, const std::string& funcName) {
    if (!winlua || funcName.empty()) return;
    if (auto* window = go ? go->GetComponent<CSGUIWindowLua>() : nullptr)
        winlua->Call(funcName, Ref<CSGUIWindowLua>(window), index + 1);
    else
        winlua->Call(funcName, Ref<SceneObject>(go), index + 1);
}

}  // namespace client
