#pragma once

#include "engine/render/image/EffectMaterial.h"
#include "engine/render/image/ImageEffect.h"

namespace engine {

class BrightnessContrastGammaEffect : public ImageEffect {
public:
    float brightness = 0;                  // added; 1 makes black white
    float contrast = 0;                    // -1 leaves nothing but gray, 1 doubles the distances from it
    Vec3 contrastCoeff{0.5f, 0.5f, 0.5f};  // the colour that contrast leaves alone
    float gamma = 1;                       // above 1 brightens the middle tones
    void OnRenderImage(RenderTexture& source, RenderTexture& target) override;
    BOOST_DESCRIBE_CLASS(BrightnessContrastGammaEffect, (ImageEffect), (brightness, contrast, contrastCoeff, gamma), (),
                         ())

private:
    EffectMaterial material_;
};

}  // namespace engine
