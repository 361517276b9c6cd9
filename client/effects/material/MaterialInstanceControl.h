// The materials of one model: a proxy for each of its renderers, made when somebody first asks.
//
//     control.SetDefaultMaterials(bronze);          // what the model is made of
//     control.GetRendererProxy([](RendererProxy& proxy) { proxy.BeginModifyShader(ice, true); });
//     control.RecycleMaterialInstances();           // the model goes back to its pool
#pragma once

#include "client/assets/pools/RendererGroup.h"
#include "client/effects/material/RendererProxy.h"

namespace client {

class MaterialInstanceControl {
public:
    explicit MaterialInstanceControl(RendererList inputRenderers) : m_Renderers(std::move(inputRenderers)) {}

    void SetDefaultMaterials(const Materials& materials);  // of every renderer
    void SetOriginalMaterial(Strong<Material> material) { SetDefaultMaterials({std::move(material)}); }
    void EnableOriginalMaterialKeyword(int keywordHash);
    void GetRendererProxy(const std::function<void(RendererProxy&)>& callback);
    void GetRendererProxy(std::vector<RendererProxyPtr>& proxies);
    // Every renderer as it was at first; who remembers a proxy finds it gone.
    void RecycleMaterialInstances() { m_RendererProxy.clear(); }

private:
    void CreateMaterialArrayInstance();

    RendererList m_Renderers;
    std::vector<std::shared_ptr<RendererProxy>> m_RendererProxy;
};

}  // namespace client
