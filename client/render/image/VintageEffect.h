// The picture in the colours of an old photograph, or in those of a look-up texture of the game's.
//
//     auto& vintage = camera.sceneObject().AddComponent<VintageEffect>();
//     vintage.filter = "Evening";       // one of ColorfulFXResources' textures
//     vintage.amount = 0.5f;            // half way between the picture's own colours and those
//
// Such a texture is a row of squares, one for each step of blue: red grows to the right in each, green upward.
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
