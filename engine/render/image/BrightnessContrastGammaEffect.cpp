#include "engine/render/image/BrightnessContrastGammaEffect.h"

#include "engine/render/Render.h"

namespace engine {

// _Tone: brightness, contrast, 1 / gamma.
static const ImageShader tone(R"glsl(
#pragma shader Image/BrightnessContrastGamma
#pragma property texture _MainTex
#pragma property vector _Tone 0 1 1 0
#pragma property vector _Still 0.5 0.5 0.5 0
#pragma vertex screen
#pragma fragment
void main() {
    vec4 color = texture(_MainTex, vUv);
    color.rgb = (color.rgb + _Tone.x - _Still.rgb) * _Tone.y + _Still.rgb;
    fragColor = vec4(pow(clamp(color.rgb, 0.0, 1.0), vec3(_Tone.z)), color.a);
}
)glsl");

void BrightnessContrastGammaEffect::OnRenderImage(RenderTexture& source, RenderTexture& target) {
    if (brightness == 0 && contrast == 0 && gamma == 1) return;
    Material& material = material_.From(tone);
    material.SetVector("_Tone", {brightness, std::max(0.0f, 1 + contrast), 1 / std::max(gamma, 0.01f), 0});
    material.SetVector("_Still", {contrastCoeff.x, contrastCoeff.y, contrastCoeff.z, 0});
    Render::Blit(source, target, &material);
}

}  // namespace engine
