// A layer that looks its objects up in an octree: for maps so full that testing each costs too much.
#pragma once

#include "client/common/BoundsOctree.h"
#include "client/scene/live/SceneObjectLayer.h"

namespace client {

class SceneObjectOctreeLayer : public SceneObjectLayer {
public:
    Ref<Camera> mainCamera;

    // `mapSize` in metres.
    SceneObjectOctreeLayer(eSceneLayer id, Objects objects, const Vec3& mapSize);
    // By what the camera sees. One object a second goes.
    void CheckVisible(const Vec3& position, float radius) override;

private:
    static constexpr float m_PageOutInterval = 1;

    BoundsOctree<std::shared_ptr<LiveSceneObj>> m_BoundsOctree;
    Objects m_VisibleNodes, m_PageOutNodes;
    float m_PageOutTimePass = 0;
};

}  // namespace client
