#pragma once

#include "engine/render/image/EffectMaterial.h"
#include "engine/render/image/ImageEffect.h"

namespace engine {

// Soft as through frosted glass. `amount` fades it in, `downscaling` divides the picture's size while it works.
class GaussianBlurEffect : public ImageEffect {
public:
    int passes = 1, downscaling = 1;
    float amount = 1;
    // Blurs along "_Direction": the step from one sample to the next, in shares of the picture.
    Material& blurMaterial();
    void OnRenderImage(RenderTexture& source, RenderTexture& target) override;
    BOOST_DESCRIBE_CLASS(GaussianBlurEffect, (ImageEffect), (passes, downscaling, amount), (), ())

private:
    EffectMaterial material_;
};

}  // namespace engine
