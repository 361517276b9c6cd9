#include "engine/render/image/ImageEffect.h"

#include "engine/core/Time.h"
#include "engine/render/Render.h"

namespace engine {
namespace {

const ImageShader gray(R"glsl(
#pragma shader Image/Gray
#pragma property texture _MainTex
#pragma property float _Amount 1
#pragma vertex screen
#pragma fragment
void main() {
    vec4 color = texture(_MainTex, vUv);
    fragColor = vec4(mix(color.rgb, vec3(dot(color.rgb, vec3(0.299, 0.587, 0.114))), _Amount), color.a);
}
)glsl");

// _Parameter: strength, samples, sharpness, share of the light that the corners lose. The blur increases with the distance
// from the centre, faster with more sharpness.
const ImageShader radialBlur(R"glsl(
#pragma shader Image/RadialBlur
#pragma property texture _MainTex
#pragma property vector _Center 0.5 0.5 0 0
#pragma property vector _Parameter 0.1 4 40 35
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
    fragColor = vec4(sum.rgb * (1.0 - clamp(far * 2.0, 0.0, 1.0) * _Parameter.w), sum.a);
}
)glsl");

const ImageShader wiggle(R"glsl(
#pragma shader Image/Wiggle
#pragma property texture _MainTex
#pragma property vector _Parameter 12 0.01 0 0
#pragma vertex screen
#pragma fragment
void main() {
    vec2 wave = vec2(sin(vUv.y * _Parameter.x + _Parameter.z), cos(vUv.x * _Parameter.x + _Parameter.z));
    fragColor = texture(_MainTex, vUv + wave * _Parameter.y);
}
)glsl");

}  // namespace

void GrayscaleEffect::OnRenderImage(RenderTexture& source, RenderTexture& target) {
    Material& material = material_.From(gray);
    material.SetFloat("_Amount", amount);
    Render::Blit(source, target, &material);
}

void RadialBlurEffect::OnRenderImage(RenderTexture& source, RenderTexture& target) {
    if (strength <= 0) return;
    Material& material = material_.From(radialBlur);
    material.SetVector("_Center", {center.get().x, center.get().y, 0, 0});
    // The corners darken together with the blur, so that the effect can appear and disappear gradually.
    const float dark = enableVignette ? darkness / 100 * std::min(strength * 10, 1.0f) : 0;
    material.SetVector("_Parameter", {strength, float(samples), sharpness, Clamp01(dark)});
    Render::Blit(source, target, &material);
}

void WiggleEffect::Update() {
    phase_ = std::fmod(phase_ + speed * Time::delta(), 2 * kPi);
}

void WiggleEffect::OnRenderImage(RenderTexture& source, RenderTexture& target) {
    if (amplitude == 0) return;
    Material& material = material_.From(wiggle);
    material.SetVector("_Parameter", {frequency, amplitude, phase_, 0});
    Render::Blit(source, target, &material);
}

}  // namespace engine
