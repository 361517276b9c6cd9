#include "engine/render/image/ImageEffect.h"

#include "engine/render/Render.h"

namespace engine {
namespace {

const char* const gray = R"glsl(
#pragma shader Image/Gray
#pragma property texture _MainTex
#pragma property float _Amount 1
#pragma cull off
#pragma ztest off
#pragma zwrite off
#pragma vertex screen
#pragma fragment
void main() {
    vec4 color = texture(_MainTex, vUv);
    fragColor = vec4(mix(color.rgb, vec3(dot(color.rgb, vec3(0.299, 0.587, 0.114))), _Amount), color.a);
}
)glsl";

// _Parameter: strength, samples, sharpness, darkness. Sharpness keeps the middle clear, darkness closes the corners.
const char* const radialBlur = R"glsl(
#pragma shader Image/RadialBlur
#pragma property texture _MainTex
#pragma property vector _Center 0.5 0.5 0 0
#pragma property vector _Parameter 0.1 4 40 35
#pragma cull off
#pragma ztest off
#pragma zwrite off
#pragma vertex screen
#pragma fragment
void main() {
    vec2 way = vUv - _Center.xy;
    float far = dot(way, way);
    float reach = _Parameter.x * clamp(far * _Parameter.z, 0.0, 1.0);
    int samples = clamp(int(_Parameter.y), 1, 16) * 2;
    vec4 sum = vec4(0);
    for (int i = 0; i < samples; ++i) sum += texture(_MainTex, vUv - way * reach * float(i) / float(samples));
    sum /= float(samples);
    fragColor = vec4(sum.rgb * (1.0 - clamp(far * _Parameter.w * _Parameter.x, 0.0, 0.8)), sum.a);
}
)glsl";

// A bell curve over nine places, read between the pixels with five.
const char* const gaussianBlur = R"glsl(
#pragma shader Image/GaussianBlur
#pragma property texture _MainTex
#pragma property vector _Direction 0 0 0 0
#pragma cull off
#pragma ztest off
#pragma zwrite off
#pragma vertex screen
#pragma fragment
vec4 Both(float far) { return texture(_MainTex, vUv + _Direction.xy * far) + texture(_MainTex, vUv - _Direction.xy * far); }
void main() {
    fragColor = texture(_MainTex, vUv) * 0.227027 + Both(1.384615) * 0.316216 + Both(3.230769) * 0.070270;
}
)glsl";

// _Tone: brightness, contrast, 1 / gamma.
const char* const tone = R"glsl(
#pragma shader Image/BrightnessContrastGamma
#pragma property texture _MainTex
#pragma property vector _Tone 0 1 1 0
#pragma property vector _Still 0.5 0.5 0.5 0
#pragma cull off
#pragma ztest off
#pragma zwrite off
#pragma vertex screen
#pragma fragment
void main() {
    vec4 color = texture(_MainTex, vUv);
    color.rgb = (color.rgb + _Tone.x - _Still.rgb) * _Tone.y + _Still.rgb;
    fragColor = vec4(pow(clamp(color.rgb, 0.0, 1.0), vec3(_Tone.z)), color.a);
}
)glsl";

Material& Prepare(Strong<Material>& material, const char* shader) {
    if (!material) material = MakeAsset<Material>(Shader::From(shader, "image effect").get());
    return *material;
}

}  // namespace

void GrayscaleEffect::OnRenderImage(RenderTexture& source, RenderTexture& target) {
    Material& material = Prepare(material_, gray);
    material.SetFloat("_Amount", amount);
    Render::Blit(source, target, &material);
}

void RadialBlurEffect::OnRenderImage(RenderTexture& source, RenderTexture& target) {
    if (strength <= 0) return;
    Material& material = Prepare(material_, radialBlur);
    material.SetVector("_Center", {center.x, center.y, 0, 0});
    material.SetVector("_Parameter", {strength, float(samples), sharpness, enableVignette ? darkness : 0});
    Render::Blit(source, target, &material);
}

Material& GaussianBlurEffect::blurMaterial() {
    return Prepare(material_, gaussianBlur);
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

void BrightnessContrastGammaEffect::OnRenderImage(RenderTexture& source, RenderTexture& target) {
    if (brightness == 0 && contrast == 0 && gamma == 1) return;
    Material& material = Prepare(material_, tone);
    material.SetVector("_Tone", {brightness, std::max(0.0f, 1 + contrast), 1 / std::max(gamma, 0.01f), 0});
    material.SetVector("_Still", {contrastCoeff.x, contrastCoeff.y, contrastCoeff.z, 0});
    Render::Blit(source, target, &material);
}

}  // namespace engine
