#include "client/effects/material/MaterialInstanceControl.h"

namespace client {

void MaterialInstanceControl::CreateMaterialArrayInstance() {
    if (!m_RendererProxy.empty()) return;
    for (const Ref<Renderer>& each : m_Renderers)
        if (each) m_RendererProxy.push_back(std::make_shared<RendererProxy>(*each));
}

void MaterialInstanceControl::SetDefaultMaterials(const Materials& materials) {
    GetRendererProxy([&](RendererProxy& proxy) { proxy.SetDefaultMaterials(materials); });
}
void MaterialInstanceControl::EnableOriginalMaterialKeyword(int keywordHash) {
    GetRendererProxy([=](RendererProxy& proxy) { proxy.EnableOriginalMaterialKeyword(keywordHash); });
}

void MaterialInstanceControl::GetRendererProxy(const std::function<void(RendererProxy&)>& callback) {
    CreateMaterialArrayInstance();
    const auto proxies = m_RendererProxy;  // the callback may return the model to its pool
    for (const std::shared_ptr<RendererProxy>& proxy : proxies) callback(*proxy);
}
void MaterialInstanceControl::GetRendererProxy(std::vector<RendererProxyPtr>& proxies) {
    GetRendererProxy([&](RendererProxy& proxy) { proxies.push_back(proxy.weakPtr()); });
}

}  // namespace client
