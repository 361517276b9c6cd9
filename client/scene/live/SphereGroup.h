// Tells spheres whether the camera sees them.
#pragma once

#include "client/scene/objects/SEVisibleSphere.h"
#include "engine/render/CullingGroup.h"

namespace client {

class SphereGroup {
public:
    void Add(SEVisibleSphere& sphere);
    void Remove(const SEVisibleSphere& sphere);
    void Clear();
    void SetCamera(Camera* camera);
    int count() const { return int(mActiveSphere.size()); }

private:
    std::vector<Ref<SEVisibleSphere>> mActiveSphere;
    std::shared_ptr<std::vector<BoundingSphere>> spheres_ = std::make_shared<std::vector<BoundingSphere>>();
    std::unique_ptr<CullingGroup> m_CullingGroup;
    Ref<Camera> m_Camera;
};

}  // namespace client
