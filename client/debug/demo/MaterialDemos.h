// Small components for who looks at materials: a light's place, a turntable, streamed textures, a card to rub.
#pragma once

#include "client/ui/touch/ScratchCard.h"
#include "engine/ui/immediate/ImmediateDrawer.h"

namespace client {

// Tells shaders where it is, and its radius.
class CH_STD_PointLightNode : public Component {
public:
    std::string m_PointLightPropertyName = "_CH_STD_PointLightWorldPos";
    float m_Radius = 1;
    bool m_LiveUpdate = false;  // in each frame; else once

    void Awake() override;
    void Update() override { Publish(); }
    BOOST_DESCRIBE_CLASS(CH_STD_PointLightNode, (Component), (m_PointLightPropertyName, m_Radius, m_LiveUpdate), (), ())

private:
    void Publish() const;
};

// Has a camera say which textures come first, and shows them by a shader of their own.
class ShowMipStreamingDebugger : public Component {
public:
    Strong<Shader> shader;
    std::string replacementTag;
    float streamingMipmapsMemoryBudget = 0;  // megabytes; 0 takes the present one

    void OnEnable() override;
    void OnDisable() override;
    void Update() override;
    BOOST_DESCRIBE_CLASS(ShowMipStreamingDebugger, (Component), (shader, replacementTag, streamingMipmapsMemoryBudget),
                         (), ())

private:
    Ref<Camera> camera_;
};

// Rubs along a curve.
class ScratchCardMyTest : public Component {
public:
    Ref<ScratchCard> scratchCard;
    AnimationCurve curve;
    float 测试2Speed = 0.5f;  // strokes a second

    void 测试1();  // one hole
    void 测试2();  // a stroke
    void Start() override;
    void Update() override;
    BOOST_DESCRIBE_CLASS(ScratchCardMyTest, (Component), (scratchCard, curve, 测试2Speed, 测试1, 测试2), (), ())

private:
    float startTime = 0;
    bool isDraw = false;
    Vec2 scratchCardSize;
};

namespace CH_STD_MAT::Demo {

// Turns a model by the arrow keys or two buttons, so many degrees a frame.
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
