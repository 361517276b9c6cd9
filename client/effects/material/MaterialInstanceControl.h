// The materials of one model: a proxy for each of its renderers, created on first use.
//
//     control.SetDefaultMaterials(bronze);          // the model's normal materials
//     control.GetRendererProxy([](RendererProxy& proxy) { proxy.BeginModifyShader(ice, true); });
//     control.RecycleMaterialInstances();           // the model goes back to its pool
#pragma once

#include "client/assets/pools/RendererGroup.h"
#include "client/effects/material/RendererProxy.h"

namespace client {

class MaterialInstanceControl {
public:
    explicit MaterialInstanceControl(RendererList inputRenderers) : m_Renderers(std::move(inputRenderers)) {}

    void SetDefaultMaterials(const Materials& materials);  // sets the same default materials for every renderer
    void SetOriginalMaterial(Strong<Material> material) { SetDefaultMaterials({std::move(material)}); }
    void EnableOriginalMaterialKeyword(int keywordHash);
    void GetRendererProxy(const std::function<void(RendererProxy&)>& callback);
    void GetRendererProxy(std::vector<RendererProxyPtr>& proxies);
    // Restores the original materials of all renderers. Weak pointers to the proxies expire.
    void RecycleMaterialInstances() { m_RendererProxy.clear(); }

private:
    void CreateMaterialArrayInstance();

    RendererList m_Renderers;
    std::vector<std::shared_ptr<RendererProxy>> m_RendererProxy;
};

}  // namespace client
