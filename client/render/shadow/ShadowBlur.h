// Softens the shadow texture by blending it with a smaller copy. Only the part with shadows is blurred.
#pragma once

#include "client/Common.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"

namespace client {

class ShadowBlur : public Component, public ImagePass {
public:
    Strong<Material> m_blurMat;
    void OnRenderImage(RenderTexture& source, RenderTexture& target) override;
    PixelRect partToChange(const Camera& camera) const override;
    BOOST_DESCRIBE_CLASS(ShadowBlur, (Component), (m_blurMat), (), ())
};

}  // namespace client
