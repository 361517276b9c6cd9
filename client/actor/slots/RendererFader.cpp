#include "client/actor/slots/RendererFader.h"

namespace client {

void RendererFader::Awake() {
    m_CacheRenderers.emplace(sceneObject());
    m_CacheRenderers->SetRendererProperty([this](Renderer& each) { m_Colours.Add(each); });
}

void RendererFader::OnUpdate(float lerpValue) {
    if (!m_CacheRenderers) return;
    if (lerpValue > 1 || lerpValue < 0)
        m_CacheRenderers->SetRendererEnable(lerpValue < 0);
    else
        m_Colours.Show(1 - lerpValue);
}

// Restores the renderers for the next use.
void RendererFader::OnDespawn() {
    if (!m_CacheRenderers) return;
    m_CacheRenderers->SetRendererEnable(true);
    m_CacheRenderers->SetRendererPropertyBlock(nullptr);
}

}  // namespace client
