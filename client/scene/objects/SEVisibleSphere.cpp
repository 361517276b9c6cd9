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
    hidden_.clear();
    if (flag) return;
    for (const Ref<Renderer>& renderer : m_RendererArray)
        if (renderer) ClaimSwitch(hidden_.emplace_back(), *renderer, false);
}

}  // namespace client
