// Notifies bounding spheres when they enter or leave the camera's view.
#pragma once

#include "client/render/culling/CullingGroupProxy.h"
#include "client/scene/objects/SEVisibleSphere.h"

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
    std::unique_ptr<CullingGroupProxy> m_CullingGroup;
    Ref<Camera> m_Camera;
};

}  // namespace client
