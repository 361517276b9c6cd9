// Gives the picture the colours of an old photograph, or those of one of the game's look-up textures.
//
//     auto& vintage = camera.sceneObject().AddComponent<VintageEffect>();
//     vintage.filter = "Evening";       // one of ColorfulFXResources' textures
//     vintage.amount = 0.5f;            // blends half and half with the original colours
//
// A look-up texture is a row of squares, one for each step of blue. In each square, red increases to the right and
// green upwards.
#pragma once

#include "client/Common.h"
#include "engine/render/image/ImageEffect.h"

namespace client {

class VintageEffect : public ImageEffect {
public:
    std::string filter;
    float amount = 1;
    void OnRenderImage(RenderTexture& source, RenderTexture& target) override;
    BOOST_DESCRIBE_CLASS(VintageEffect, (ImageEffect), (filter, amount), (), ())

private:
    EffectMaterial material_;
};

}  // namespace client
