// Small components for testing materials: a light position, a turntable, streamed textures and a scratch card.
#pragma once

#include "client/ui/touch/ScratchCard.h"
#include "engine/ui/immediate/ImmediateDrawer.h"

namespace client {

// Passes its position and radius to the shaders.
class CH_STD_PointLightNode : public Component {
public:
    std::string m_PointLightPropertyName = "_CH_STD_PointLightWorldPos";
    float m_Radius = 1;
    bool m_LiveUpdate = false;  // updates the shaders in every frame instead of once

    void Awake() override;
    void Update() override { Publish(); }
    BOOST_DESCRIBE_CLASS(CH_STD_PointLightNode, (Component), (m_PointLightPropertyName, m_Radius, m_LiveUpdate), (), ())

private:
    void Publish() const;
};

// Makes the camera on this object or a parent draw with `shader`, which is meant to show how textures are streamed.
class ShowMipStreamingDebugger : public Component {
public:
    Strong<Shader> shader;
    std::string replacementTag;
    float streamingMipmapsMemoryBudget = 0;  // megabytes; 0: the current budget

    void OnEnable() override;
    void OnDisable() override;
    void Update() override;
    BOOST_DESCRIBE_CLASS(ShowMipStreamingDebugger, (Component), (shader, replacementTag, streamingMipmapsMemoryBudget),
                         (), ())

private:
    Ref<Camera> camera_;
};

// Scratches a card along a curve.
class ScratchCardMyTest : public Component {
public:
    Ref<ScratchCard> scratchCard;
    AnimationCurve curve;
    float 测试2Speed = 0.5f;  // strokes a second

    void 测试1();  // scratches one hole into the card
    void 测试2();  // starts a stroke along the curve
    void Start() override;
    void Update() override;
    BOOST_DESCRIBE_CLASS(ScratchCardMyTest, (Component), (scratchCard, curve, 测试2Speed, 测试1, 测试2), (), ())

private:
    float startTime = 0;
    bool isDraw = false;
    Vec2 scratchCardSize;
};

namespace CH_STD_MAT::Demo {

// Turns a model by the arrow keys or two buttons, `speed` degrees per frame.
class CH_STD_MATRotation : public ImmediateDrawer {
public:
    int buttonOffsetX = 0, buttonOffsetY = 0;
    Ref<Transform> trans;
    float speed = 10;

    void Update() override;
    void OnGUI() override;
    BOOST_DESCRIBE_CLASS(CH_STD_MATRotation, (ImmediateDrawer), (buttonOffsetX, buttonOffsetY, trans, speed), (), ())

private:
    void Turn(float degrees);
};

}  // namespace CH_STD_MAT::Demo

}  // namespace client
