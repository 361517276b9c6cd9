#include "client/actor/slots/ProxyFade.h"

#include "client/render/shader/ShaderHelper.h"

namespace client {
namespace {

struct Properties {
    int alpha = PropertyId("_Alpha"), gridAlpha = PropertyId("_gridAlpha"), dissolve = PropertyId("_DissolvePercent"),
        edgeColor = PropertyId("_EdgeColor"), edgeWidth = PropertyId("_EdgeWidth");
};
const Properties& Ids() {
    static const Properties ids;
    return ids;
}
constexpr const char* gridKeyword = "_ALPHA_GRID";

}  // namespace

ProxyFade::ProxyFade(RendererProxy& proxy, MaterialAnimationType type, Strong<Shader> shader)
    : rendererProxy(proxy.weakPtr()), fadeShader(std::move(shader)), appearType(type) {
    const Strong<Material>& material = proxy.defaultMaterials()[0];
    if (material && material->HasProperty(Ids().gridAlpha))
        appearType = MaterialAnimationType::GridAlpha;
    else if (!fadeShader)
        appearType = MaterialAnimationType::Transparent;
}

void ProxyFade::Begin(float value) {
    const auto proxy = rendererProxy.lock();
    if (!proxy) return;
    begun_ = true;
    if (appearType == MaterialAnimationType::GridAlpha)
        proxy->BeginModify(gridKeyword);
    else if (appearType == MaterialAnimationType::Transparent)
        proxy->BeginModify();
    else
        proxy->BeginModifyShader(fadeShader.get(), true);
    Lerp(value);
}

void ProxyFade::Lerp(float value) const {
    const auto proxy = rendererProxy.lock();
    if (!proxy || !begun_) return;
    if (appearType != MaterialAnimationType::Reappear)
        return proxy->SetFloat(appearType == MaterialAnimationType::GridAlpha ? Ids().gridAlpha : Ids().alpha, value);
    proxy->SetMaterial([value](Material& material) {
        material.SetTexture("_NoiseTex", ShaderHelper::Texture2D_Reapper_Noise());
        material.SetFloat(Ids().dissolve, value);
        material.SetFloat(Ids().edgeWidth, 0.2f);
        material.SetColor(Ids().edgeColor, Color::white);
    });
}

void ProxyFade::End() {
    const auto proxy = rendererProxy.lock();
    if (!std::exchange(begun_, false) || !proxy) return;
    if (appearType == MaterialAnimationType::GridAlpha)
        proxy->EndModify(gridKeyword);
    else if (appearType == MaterialAnimationType::Transparent)
        proxy->SetFloat(Ids().alpha, 1);
    else
        proxy->EndModifyShader();
}

}  // namespace client
