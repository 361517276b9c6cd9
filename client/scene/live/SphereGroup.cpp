#include "client/scene/live/SphereGroup.h"

#include "engine/core/Lists.h"

namespace client {

void SphereGroup::Add(SEVisibleSphere& sphere) {
    if (!m_CullingGroup) {
        m_CullingGroup = std::make_unique<CullingGroupProxy>();
        m_CullingGroup->group().SetTargetCamera(m_Camera.get());
        m_CullingGroup->group().onStateChanged = [this](const CullingGroupEvent& event) {
            if (const Ref<SEVisibleSphere> seen = mActiveSphere[size_t(event.index)]) seen->SetVisible(event.isVisible);
        };
    }
    mActiveSphere.emplace_back(&sphere);
    m_CullingGroup->Add(sphere.boundCenter, sphere.radius);
}

// Removes a sphere. The last sphere moves to the free index, in both lists.
void SphereGroup::Remove(const SEVisibleSphere& sphere) {
    const int index = IndexOf(mActiveSphere, Ref<SEVisibleSphere>(const_cast<SEVisibleSphere*>(&sphere)));
    if (index < 0) return;
    mActiveSphere[size_t(index)] = mActiveSphere.back();
    mActiveSphere.pop_back();
    m_CullingGroup->EraseSwapBack(index);
}

void SphereGroup::Clear() {
    m_CullingGroup = nullptr;
    mActiveSphere.clear();
}

void SphereGroup::SetCamera(Camera* camera) {
    m_Camera = camera;
    if (m_CullingGroup && m_CullingGroup->group().targetCamera() != camera)
        m_CullingGroup->group().SetTargetCamera(camera);
}

}  // namespace client
