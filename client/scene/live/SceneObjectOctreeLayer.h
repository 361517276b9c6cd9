// A layer that finds visible objects with an octree, for maps with too many objects to test each one.
#pragma once

#include "client/common/BoundsOctree.h"
#include "client/scene/live/SceneObjectLayer.h"

namespace client {

class SceneObjectOctreeLayer : public SceneObjectLayer {
public:
    Ref<Camera> mainCamera;

    // `mapSize` in metres.
    SceneObjectOctreeLayer(eSceneLayer id, Objects objects, const Vec3& mapSize);
    // Shows the objects that `mainCamera` sees, whatever the arguments are. Hides objects that have left its view, at
    // most one per second.
    void CheckVisible(const Vec3& position, float radius) override;

private:
    static constexpr float m_PageOutInterval = 1;

    BoundsOctree<std::shared_ptr<LiveSceneObj>> m_BoundsOctree;
    Objects m_VisibleNodes, m_PageOutNodes;
    float m_PageOutTimePass = 0;
};

}  // namespace client
