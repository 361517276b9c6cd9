#include "client/render/shadow/ShadowReceiver.h"

namespace client {

void ShadowReceiver::Awake() {
    if (!shadowReceiverManager) return;
    for (MeshRenderer* renderer : sceneObject().GetComponentsInChildren<MeshRenderer>()) {
        m_MeshRendererArray.emplace_back(renderer);
        renderer->SetEnabled(false);
        renderer->SetSortingLayerName(sortingLayerName);
        renderer->sceneObject().SetLayer(shadowReceiverManager->invisibleLayer());
    }
    if (!m_MeshRendererArray.empty()) shadowReceiverManager->AddReceiver(*this);
}
void ShadowReceiver::OnDestroy() {
    if (shadowReceiverManager) shadowReceiverManager->RemoveReceiver(*this);
}

void ShadowReceiver::EnableShadow(Material* material) {
    for (const Ref<MeshRenderer>& each : m_MeshRendererArray) {
        if (!each) continue;
        each->SetEnabled(true);
        each->sceneObject().SetLayer(shadowReceiverManager->shadowReceiveLayer());
        each->SetSharedMaterial(material);
    }
}
void ShadowReceiver::DisableShadow() {
    for (const Ref<MeshRenderer>& each : m_MeshRendererArray) {
        if (!each) continue;
        each->SetEnabled(false);
        if (shadowReceiverManager) each->sceneObject().SetLayer(shadowReceiverManager->invisibleLayer());
        each->SetPropertyBlock(nullptr);
    }
}

void ProjectShadowMapSceneConfig::Start() {
    if (m_UseDefaultEulerRotation) transform().SetEulerAngles(m_DefaultEulerRotation);
    if (projectiveShadowMapManager) projectiveShadowMapManager->SetSceneConfig(*this);
}

}  // namespace client
