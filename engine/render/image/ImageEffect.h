// What is done to a camera's finished picture. Each is a component on the camera with plain fields, which scripts set
// by name; all of them together are found as ImageEffect.
#pragma once

#include "engine/core/Claims.h"
#include "engine/render/Camera.h"
#include "engine/render/image/EffectMaterial.h"

namespace engine {

class ImageEffect : public Component, public ImagePass {
public:
    // Those without a picture of their own pass it on.
    void OnRenderImage(RenderTexture& source, RenderTexture& target) override {}
    BOOST_DESCRIBE_CLASS(ImageEffect, (Component), (), (), ())
};

// Takes the colours out: 0 none, 1 all of them.
class GrayscaleEffect : public ImageEffect {
public:
    float amount = 1;
    void OnRenderImage(RenderTexture& source, RenderTexture& target) override;
    BOOST_DESCRIBE_CLASS(GrayscaleEffect, (ImageEffect), (amount), (), ())

private:
    EffectMaterial material_;
};

// Streaks away from a point, as when rushing towards it.
class RadialBlurEffect : public ImageEffect {
public:
    Claimed<float> strength = 0.1f;
    Claimed<int> quality = 1, samples = 4;
    Claimed<Vec2> center = Vec2{0.5f, 0.5f};
    Claimed<bool> enableVignette = true;
    Claimed<float> sharpness = 40, darkness = 35;
    // All but its strength.
    auto look() { return std::tie(quality, samples, center, enableVignette, sharpness, darkness); }
    void OnRenderImage(RenderTexture& source, RenderTexture& target) override;
    BOOST_DESCRIBE_CLASS(RadialBlurEffect, (ImageEffect),
                         (strength, quality, samples, center, enableVignette, sharpness, darkness), (), ())

private:
    EffectMaterial material_;
};

using RadialBlurClaim = Claims<int, int, Vec2, bool, float, float>;

// Waves run through the picture, as under water.
class WiggleEffect : public ImageEffect {
public:
    float speed = 1, frequency = 12, amplitude = 0.01f;  // amplitude: how far, as a part of the picture
    void Update() override;
    void OnRenderImage(RenderTexture& source, RenderTexture& target) override;
    BOOST_DESCRIBE_CLASS(WiggleEffect, (ImageEffect), (speed, frequency, amplitude), (), ())

private:
    float phase_ = 0;
    EffectMaterial material_;
};

}  // namespace engine
