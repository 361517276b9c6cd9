#include "client/scene/live/SceneObjectOctreeLayer.h"

#include "engine/core/Lists.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"

namespace client {

SceneObjectOctreeLayer::SceneObjectOctreeLayer(eSceneLayer id, Objects objects, const Vec3& mapSize)
    : SceneObjectLayer(id, std::move(objects), false), m_BoundsOctree(mapSize.length(), Vec3::zero, 1, 1.25f) {
    for (const std::shared_ptr<LiveSceneObj>& object : m_VisObjects)
        m_BoundsOctree.Add(object,
                           Bounds::FromSize(object->config().position, Vec3::one * object->config().activeBoundRadius));
}

void SceneObjectOctreeLayer::CheckVisible(const Vec3&, float) {
    if (!mainCamera) return;
    const Objects before = std::exchange(m_VisibleNodes, {});
    const Frustum view = mainCamera->frustum();
    m_BoundsOctree.GetWithinFrustum(view.planes, m_VisibleNodes);
    const Objects visible = m_VisibleNodes;
    for (const std::shared_ptr<LiveSceneObj>& object : visible) object->OnEnterBound();
    const std::unordered_set<std::shared_ptr<LiveSceneObj>> seen(visible.begin(), visible.end());
    std::erase_if(m_PageOutNodes, [&](const auto& object) { return seen.contains(object); });
    for (const std::shared_ptr<LiveSceneObj>& object : before)
        if (!seen.contains(object)) m_PageOutNodes.push_back(object);

    m_PageOutTimePass += Time::delta();
    if (m_PageOutTimePass <= m_PageOutInterval) return;
    m_PageOutTimePass = 0;
    if (m_PageOutNodes.empty()) return;
    const std::shared_ptr<LiveSceneObj> first = m_PageOutNodes.front();
    m_PageOutNodes.erase(m_PageOutNodes.begin());
    first->OnLeaveBound();
}

}  // namespace client
