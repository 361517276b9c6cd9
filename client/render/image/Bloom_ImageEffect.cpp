/*
 * Post-processes the camera's picture with either a gray pass or bloom. Bloom shrinks the picture,
 * blurs the small copy repeatedly and combines it with the untouched source. The passes share one
 * material that is created on demand, so values that differ between passes must be set right
 * before the Blit that uses them.
 */
#include "client/render/image/Bloom_ImageEffect.h"

#include "client/render/shader/ShaderManager.h"
#include "engine/render/Render.h"

namespace client {
namespace {

// The passes of the shader. The second pair of blur passes has a larger radius.
constexpr int combine = 0, downsample = 1, blurs[2][2] = {{2, 3}, {4, 5}}, gray = 6;

}  // namespace

Shader* Bloom_ImageEffect::FindShader() {
    if (!curShader) curShader = ShaderManager::Find("ImageEffect/Bloom");
    return curShader.get();
}

void Bloom_ImageEffect::Start() {
    if (!FindShader() || !curShader->isSupported()) SetEnabled(false);
}

// Creates the material on first use, because callers may set its values before Start() runs.
Material& Bloom_ImageEffect::material() {
    if (!curMaterial) {
        curMaterial = MakeAsset<Material>(FindShader());
        // Copies the fields in, since they may have changed before the material existed.
        curMaterial->SetColor("_grayColor", grayColor);
        curMaterial->SetFloat("_grayAmount", grayAmount);
    }
    return *curMaterial;
}

void Bloom_ImageEffect::SetIsGray(bool value) {
    isGray = value;
    if (value) material().SetColor("_grayColor", grayColor);
}
void Bloom_ImageEffect::SetGrayColor(const Color& color) {
    grayColor = color;
    material().SetColor("_grayColor", color);
}
void Bloom_ImageEffect::SetGrayLerpValue(float amount) {
    grayAmount = amount;
    material().SetFloat("_grayAmount", amount);
}

void Bloom_ImageEffect::SetMaterialValue(const std::string& key, const Variant& value) {
    // The type of the value selects the setter: numbers are set as floats, boxed Color and Vec4
    // values have their own setters, and other types are ignored.
    const auto* boxed = std::get_if<Variant::Shared>(&value.value());
    if (value.isNumber())
        material().SetFloat(key, value.As<float>());
    else if (boxed && *boxed->type == typeid(Color))
        material().SetColor(key, value.As<Color>());
    else if (boxed && *boxed->type == typeid(Vec4))
        material().SetVector(key, value.As<Vec4>());
}

void Bloom_ImageEffect::OnRenderImage(RenderTexture& source, RenderTexture& target) {
    if (isGray)
        Render::Blit(source, target, &material(), gray);
    else
        Bloom(source, target);
}

void Bloom_ImageEffect::Bloom(RenderTexture& source, RenderTexture& target) {
    // The spread is halved where the divisor doubles, so their product stays the same: 1 times 2
    // and 0.5 times 4 both give 2 for a blurSize of 1.
    const float spread = (resolution == Resolution::High ? 1.0f : 0.5f) * blurSize;
    const int divisor = resolution == Resolution::High ? 2 : 4;
    material().SetKeyword("_ALPHA_GLOSS_ON", bloomType == BloomType::AlphaGloss);
    auto draw = [&](RenderTexture& from, float reach, int pass) {
        // A width of 3 divided by 4 would give 0, so each side is kept at 1 or more.
        Strong<RenderTexture> to = RenderTexture::Temporary(std::max(1, source.width() / divisor),
                                                            std::max(1, source.height() / divisor), 0, source.format());
        material().SetVector("_Parameter", {reach, 0, threshhold, intensity});
        Render::Blit(from, *to, &material(), pass);
        return to;
    };
    Strong<RenderTexture> glow = draw(source, spread, downsample);
    // Each pass reads the previous texture and draws into a newly requested one. The reach grows
    // by 1 per iteration: a spread of 3 gives 3, 4 and 5, and both passes of a pair use the same
    // value. Without iterations, the downsampled picture is used as it is.
    for (int i = 0; i < blurIterations; ++i)
        for (int pass : blurs[blurType == BlurType::Sgx]) glow = draw(*glow, spread + float(i), pass);
    material().SetFloat("_conAmount", contrastAmount);
    material().SetTexture("_Bloom", glow.get());
    Render::Blit(source, target, &material(), combine);
    // The material outlives glow, so the temporary texture is unbound before this function lets go
    // of it.
    material().SetTexture("_Bloom", nullptr);
}

}  // namespace client
