#include "client/render/shadow/ShadowBlur.h"

#include "engine/render/Render.h"

namespace client {

void ShadowBlur::OnRenderImage(RenderTexture& source, RenderTexture& target) {
    static const int blurred = PropertyId("_BlurTex");
    if (!m_blurMat) return;
    Strong<RenderTexture> small =
        RenderTexture::Temporary(std::max(1, source.width() / 4), std::max(1, source.height() / 4), 0, source.format());
    Render::Blit(source, *small, m_blurMat.get(), 0);
    m_blurMat->SetTexture(blurred, small.get());
    Render::Blit(source, target, m_blurMat.get(), 1);
    m_blurMat->SetTexture(blurred, nullptr);
}

}  // namespace client
