// Effects on a camera's finished image. Each is a component on the camera with plain fields, which scripts set by name.
// All of them can be found by their base class, ImageEffect.
#pragma once

#include "engine/core/Claims.h"
#include "engine/render/Camera.h"
#include "engine/render/image/EffectMaterial.h"

namespace engine {

class ImageEffect : public Component, public ImagePass {
public:
    // Draws the changed image into `target`. An effect that draws nothing leaves the image unchanged.
    void OnRenderImage(RenderTexture& source, RenderTexture& target) override {}
    BOOST_DESCRIBE_CLASS(ImageEffect, (Component), (), (), ())
};

// Removes the colours of the image: an `amount` of 0 changes nothing, 1 leaves only gray.
class GrayscaleEffect : public ImageEffect {
public:
    float amount = 1;
    void OnRenderImage(RenderTexture& source, RenderTexture& target) override;
    BOOST_DESCRIBE_CLASS(GrayscaleEffect, (ImageEffect), (amount), (), ())

private:
    EffectMaterial material_;
};

// Blurs the image in rays from a point, as when rushing towards it.
class RadialBlurEffect : public ImageEffect {
public:
    Claimed<float> strength = 0.1f;
    Claimed<int> quality = 1, samples = 4;
    Claimed<Vec2> center = Vec2{0.5f, 0.5f};
    Claimed<bool> enableVignette = true;
    Claimed<float> sharpness = 40;
    Claimed<float> darkness = 35;  // how much darker the corners are, in percent, at a strength of 0.1 and more
    // All settings except the strength, to be claimed together.
    auto look() { return std::tie(quality, samples, center, enableVignette, sharpness, darkness); }
    void OnRenderImage(RenderTexture& source, RenderTexture& target) override;
    BOOST_DESCRIBE_CLASS(RadialBlurEffect, (ImageEffect),
                         (strength, quality, samples, center, enableVignette, sharpness, darkness), (), ())

private:
    EffectMaterial material_;
};

using RadialBlurClaim = Claims<int, int, Vec2, bool, float, float>;

// Distorts the image in waves, as under water.
class WiggleEffect : public ImageEffect {
public:
    float speed = 1, frequency = 12, amplitude = 0.01f;  // amplitude: the largest shift, as a share of the image's size
    void Update() override;
    void OnRenderImage(RenderTexture& source, RenderTexture& target) override;
    BOOST_DESCRIBE_CLASS(WiggleEffect, (ImageEffect), (speed, frequency, amplitude), (), ())

private:
    float phase_ = 0;
    EffectMaterial material_;
};

}  // namespace engine
