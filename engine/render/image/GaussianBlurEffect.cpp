#include "engine/render/image/GaussianBlurEffect.h"

#include "engine/render/Render.h"

namespace engine {

// A Gaussian curve over nine pixels. Five texture reads are enough, since a read between two pixels returns a mixture
// of both.
static const ImageShader gaussianBlur(R"glsl(
#pragma shader Image/GaussianBlur
#pragma property texture _MainTex
#pragma property vector _Direction 0 0 0 0
#pragma vertex screen
#pragma fragment
vec4 Both(float far) { return texture(_MainTex, vUv + _Direction.xy * far) + texture(_MainTex, vUv - _Direction.xy * far); }
void main() {
    fragColor = texture(_MainTex, vUv) * 0.227027 + Both(1.384615) * 0.316216 + Both(3.230769) * 0.070270;
}
)glsl");

Material& GaussianBlurEffect::blurMaterial() {
    return material_.From(gaussianBlur);
}

void GaussianBlurEffect::OnRenderImage(RenderTexture& source, RenderTexture& target) {
    const float strength = Clamp01(amount);
    if (strength <= 0 || passes <= 0) return;
    const int width = std::max(1, source.width() / std::max(1, downscaling)),
              height = std::max(1, source.height() / std::max(1, downscaling));
    Strong<RenderTexture> across = RenderTexture::Temporary(width, height, 0, source.format()),
                          down = RenderTexture::Temporary(width, height, 0, source.format());
    Material& material = blurMaterial();
    for (int pass = 0; pass < passes; ++pass) {
        material.SetVector("_Direction", {strength / float(width), 0, 0, 0});
        Render::Blit(pass == 0 ? source : *down, *across, &material);
        material.SetVector("_Direction", {0, strength / float(height), 0, 0});
        Render::Blit(*across, *down, &material);
    }
    Render::Blit(*down, target);
}

}  // namespace engine
