// How clouds, snow and caustics affect all surfaces of a map.
#pragma once

#include "client/render/shader/GlobalShaderValues.h"
#include "engine/core/Component.h"
#include "engine/math/Curve.h"

namespace client {

// Cloud shadows that move over the ground.
class R4OCloud : public Component {
public:
    Strong<Texture> m_CloudTex;
    Vec4 m_CloudParam{0.1f, 0.1f, 0.1f, 0.1f};  // x, y: repetitions per metre; z, w: speed
    float m_CloudWeight = 0.5f;
    void SetParams();
    void OnEnable() override { SetParams(); }
    void OnDisable() override { values_.Release(); }
    BOOST_DESCRIBE_CLASS(R4OCloud, (Component), (m_CloudTex, m_CloudParam, m_CloudWeight, SetParams), (), ())

private:
    GlobalShaderValues values_;
};

// Snow on all surfaces that face upwards.
class R4OSnow : public Component {
public:
    Strong<Texture> m_SnowTexture;
    float m_SnowGlobalIntensity = 0;
    void SetParams();
    void ResetParams() { values_.Release(); }
    void OnEnable() override { SetParams(); }
    void OnDisable() override { ResetParams(); }
    BOOST_DESCRIBE_CLASS(R4OSnow, (Component), (m_SnowTexture, m_SnowGlobalIntensity, SetParams, ResetParams), (), ())

private:
    GlobalShaderValues values_;
};

// Animated caustics under water: 48 frames in one texture, 16 in each colour channel.
class R4OCausticsTextureUpdate : public Component {
public:
    AnimationCurve m_TimeScaleCurve;  // factor for the animation's speed, over the game time in seconds
    Strong<Texture> m_CausticsAnimationTexture;
    float m_TimeScale = 1;
    int frame() const { return causticsAnimationFrame; }
    void ChangeCausticsAnimationTexture();
    void OnEnable() override { ChangeCausticsAnimationTexture(); }
    void OnDisable() override { values_.Release(); }
    void Update() override;
    BOOST_DESCRIBE_CLASS(R4OCausticsTextureUpdate, (Component),
                         (m_TimeScaleCurve, m_CausticsAnimationTexture, m_TimeScale, ChangeCausticsAnimationTexture),
                         (), ())

private:
    int causticsAnimationFrame = 0;
    float causticsAnimationTime = 0;
    GlobalShaderValues values_;
};

}  // namespace client
