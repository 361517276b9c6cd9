// Bloom or a grey filter for the creature previews in UI windows.
//
//     auto& bloom = camera.sceneObject().AddComponent<Bloom_ImageEffect>();
//     bloom.intensity = 0.8f;
//     bloom.SetIsGray(true);
#pragma once

#include "client/Common.h"
#include "engine/core/Variant.h"
#include "engine/render/image/ImageEffect.h"

namespace client {

class Bloom_ImageEffect : public ImageEffect {
public:
    enum class BloomType { AlphaGloss = 0, Threshhold = 1 };
    BOOST_DESCRIBE_NESTED_ENUM(BloomType, AlphaGloss, Threshhold)
    enum class Resolution { Low = 0, High = 1 };  // a quarter or half of the image's resolution
    BOOST_DESCRIBE_NESTED_ENUM(Resolution, Low, High)
    enum class BlurType { Standard = 0, Sgx = 1 };
    BOOST_DESCRIBE_NESTED_ENUM(BlurType, Standard, Sgx)

    bool isGray = false;
    Color grayColor{0.299f, 0.587f, 0.114f, 1};  // the weight of each colour channel
    float grayAmount = 0.787f;
    float threshhold = 0.25f, intensity = 0.5f, blurSize = 2;
    int blurIterations = 1;
    float contrastAmount = 1.05f;
    BloomType bloomType = BloomType::Threshhold;
    Resolution resolution = Resolution::Low;
    BlurType blurType = BlurType::Standard;
    Strong<Shader> curShader;

    Material& material();
    void SetIsGray(bool gray);
    void SetGrayColor(const Color& color);
    void SetGrayLerpValue(float amount);
    // Sets a number, colour or vector. Other types are ignored.
    void SetMaterialValue(const std::string& key, const Variant& value);

    void Start() override;
    void OnDisable() override { curMaterial = nullptr; }
    void OnRenderImage(RenderTexture& source, RenderTexture& target) override;

    BOOST_DESCRIBE_CLASS(Bloom_ImageEffect, (ImageEffect),
                         (isGray, grayColor, grayAmount, threshhold, intensity, blurSize, blurIterations,
                          contrastAmount, bloomType, resolution, blurType, curShader, SetIsGray, SetGrayColor,
                          SetGrayLerpValue, SetMaterialValue),
                         (), ())

private:
    Shader* FindShader();
    void Bloom(RenderTexture& source, RenderTexture& target);

    Strong<Material> curMaterial;
};

}  // namespace client
