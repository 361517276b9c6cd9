#include "client/debug/demo/MaterialDemos.h"

#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/core/Transform.h"
#include "engine/input/Input.h"
#include "engine/math/Scalar.h"
#include "engine/render/Camera.h"
#include "engine/render/Quality.h"

namespace client {

void CH_STD_PointLightNode::Awake() {
    Publish();
    if (!m_LiveUpdate) SetEnabled(false);
}
void CH_STD_PointLightNode::Publish() const {
    const Vec3 place = transform().position();
    Shader::globals().SetVector(m_PointLightPropertyName, {place.x, place.y, place.z, m_Radius});
}

// ---- streamed textures

void ShowMipStreamingDebugger::OnEnable() {
    camera_ = sceneObject().GetComponentInParent<Camera>(true);
    if (!camera_) return;
    camera_->sceneObject().GetOrAddComponent<StreamingController>().SetEnabled(true);
    camera_->SetReplacementShader(shader.get(), replacementTag);
}
void ShowMipStreamingDebugger::OnDisable() {
    if (camera_) camera_->SetReplacementShader(nullptr);
}
void ShowMipStreamingDebugger::Update() {
    float& budget = Quality::current().streamingMipmapsMemoryBudget;
    if (streamingMipmapsMemoryBudget < 0.001f) streamingMipmapsMemoryBudget = budget;
    budget = streamingMipmapsMemoryBudget;
}

// ---- scratch card

void ScratchCardMyTest::Start() {
    if (scratchCard) scratchCardSize = scratchCard->surfaceSize();
}
void ScratchCardMyTest::测试1() {
    if (scratchCard) scratchCard->ScratchHole({100, 100});
}
void ScratchCardMyTest::测试2() {
    startTime = float(Time::time());
    isDraw = true;
}
void ScratchCardMyTest::Update() {
    if (!isDraw || !scratchCard) return;
    const float share = (float(Time::time()) - startTime) * 测试2Speed;
    isDraw = share < 1;
    scratchCard->ScratchHole({share * scratchCardSize.x, curve.Evaluate(share) * scratchCardSize.y});
}

// ---- turntable

namespace CH_STD_MAT::Demo {

void CH_STD_MATRotation::Update() {
    if (Input::IsHeld(KeyCode::LeftArrow)) Turn(speed);
    if (Input::IsHeld(KeyCode::RightArrow)) Turn(-speed);
}
void CH_STD_MATRotation::OnGUI() {
    Space(64 + float(buttonOffsetY));
    BeginRow();
    Space(64 + float(buttonOffsetX));
    if (HeldButton("<<|", Vec2{128, 64})) Turn(speed);
    if (HeldButton("|>>", Vec2{128, 64})) Turn(-speed);
    EndRow();
}
void CH_STD_MATRotation::Turn(float degrees) {
    if (trans) trans->SetLocalEulerAngles(trans->localEulerAngles() + Vec3{0, degrees, 0});
}

}  // namespace CH_STD_MAT::Demo

}  // namespace client
