#include "client/render/shadow/ShadowBlur.h"

#include "engine/render/Render.h"
#include "engine/render/RenderScene.h"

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

PixelRect ShadowBlur::partToChange(const Camera& camera) const {
    static auto* casters = new DrawList;
    casters->Clear();
    const float half = camera.orthographicSize;
    Bounds area = Bounds::MinMax({-half, -half, -camera.farPlane}, {half, half, 0});
    if (!RenderScene::current().CollectCasters(camera, camera.cullingMask, camera.view(), area, *casters)) return {};
    // How far a striking hand leaves the figure's bounds, in metres. In pixels: how far the blur spreads a shadow, and the
    // steps in which the part changes its size and place. As multiples of four, they keep the small copy's pixels in place.
    constexpr float hand = 0.36f, spread = 12, step = 16;
    const float pixels = float(camera.pixelWidth()) / (2 * half), reach = hand * pixels + spread;
    const auto low = [&](float at) { return int(std::floor(((at + half) * pixels - reach) / step) * step); };
    const auto high = [&](float at) { return int(std::ceil(((at + half) * pixels + reach) / step) * step); };
    const Vec3 from = area.min(), to = area.max();
    return {low(from.x), low(from.y), high(to.x) - low(from.x), high(to.y) - low(from.y)};
}

}  // namespace client
