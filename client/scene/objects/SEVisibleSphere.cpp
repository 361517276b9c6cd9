#include "client/scene/objects/SEVisibleSphere.h"

#include "client/scene/live/MapManager.h"

namespace client {

void SERendererEnableSphere::Awake() {
    SEVisibleSphere::Awake();
    for (Renderer* renderer : sceneObject().GetComponentsInChildren<Renderer>(true))
        m_RendererArray.emplace_back(renderer);
    MapManager::Instance().spheres().Add(*this);
}

void SERendererEnableSphere::OnDestroy() {
    if (MapManager::hasInstance()) MapManager::Instance().spheres().Remove(*this);
}

void SERendererEnableSphere::SetVisible(bool flag) {
    if (visible() == flag) return;
    SEVisibleSphere::SetVisible(flag);
    for (const Ref<Renderer>& renderer : std::vector(m_RendererArray))
        if (renderer) renderer->SetEnabled(flag);
}

}  // namespace client
