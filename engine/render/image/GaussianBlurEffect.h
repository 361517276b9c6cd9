#pragma once

#include "engine/render/image/EffectMaterial.h"
#include "engine/render/image/ImageEffect.h"

namespace engine {

// Blurs the image, like frosted glass. `amount` (0 to 1) fades the effect in; `downscaling` divides the resolution
// while blurring.
class GaussianBlurEffect : public ImageEffect {
public:
    int passes = 1, downscaling = 1;
    float amount = 1;
    // A material that blurs along "_Direction": the step from one sample to the next, as a share of the image's size.
    Material& blurMaterial();
    void OnRenderImage(RenderTexture& source, RenderTexture& target) override;
    BOOST_DESCRIBE_CLASS(GaussianBlurEffect, (ImageEffect), (passes, downscaling, amount), (), ())

private:
    EffectMaterial material_;
};

}  // namespace engine
