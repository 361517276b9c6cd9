#pragma once

#include "engine/render/image/EffectMaterial.h"
#include "engine/render/image/ImageEffect.h"

namespace engine {

class BrightnessContrastGammaEffect : public ImageEffect {
public:
    float brightness = 0;                  // added to each colour; 1 turns black into white
    float contrast = 0;                    // -1 leaves only gray, 1 doubles the contrast
    Vec3 contrastCoeff{0.5f, 0.5f, 0.5f};  // the colour that contrast doesn't change
    float gamma = 1;                       // values above 1 brighten the mid-tones
    void OnRenderImage(RenderTexture& source, RenderTexture& target) override;
    BOOST_DESCRIBE_CLASS(BrightnessContrastGammaEffect, (ImageEffect), (brightness, contrast, contrastCoeff, gamma), (),
                         ())

private:
    EffectMaterial material_;
};

}  // namespace engine
