#include "client/scene/live/SceneObjectLayer.h"

#include "engine/render/Camera.h"

namespace client {

SceneObjectLayer::SceneObjectLayer(eSceneLayer id, Objects objects, bool enableCullGroup)
    : id_(id), m_AllObjects(std::move(objects)) {
    for (const std::shared_ptr<LiveSceneObj>& object : m_AllObjects)
        if (object->config().activeBoundRadius > 0 && !IsLeftToTriggers(id, object->config()))
            m_VisObjects.push_back(object);
    if (!enableCullGroup) return;
    auto spheres = std::make_shared<std::vector<BoundingSphere>>();
    for (const std::shared_ptr<LiveSceneObj>& object : m_VisObjects)
        spheres->push_back({object->config().position, object->config().activeBoundRadius});
    m_LastChange.resize(m_VisObjects.size());
    m_CullingGroup = std::make_unique<CullingGroup>();
    m_CullingGroup->SetSpheres(spheres);
    m_CullingGroup->SetCount(int(spheres->size()));
    m_CullingGroup->onStateChanged = [this](const CullingGroupEvent& event) { OnStateChanged(event); };
}

void SceneObjectLayer::SetCamera(Camera* camera) {
    if (m_CullingGroup && m_CullingGroup->targetCamera() != camera) m_CullingGroup->SetTargetCamera(camera);
}

std::shared_ptr<LiveSceneObj> SceneObjectLayer::FindSceneObj(const std::string& name) const {
    for (const std::shared_ptr<LiveSceneObj>& object : m_AllObjects)
        if (object->config().name == name) return object;
    return nullptr;
}

// Hides the effects that triggers control, except those without an activation radius: only their trigger rectangles
// hide them.
void SceneObjectLayer::HideAllTriggeredEffects() {
    for (const std::shared_ptr<LiveSceneObj>& object : m_AllObjects)
        if (IsLeftToTriggers(id_, object->config()) && object->config().activeBoundRadius > 0) object->OnLeaveBound();
}

void SceneObjectLayer::Kill() {
    m_CullingGroup = nullptr;
    for (const std::shared_ptr<LiveSceneObj>& object : m_AllObjects) object->Kill();
    m_AllObjects.clear();
    m_VisObjects.clear();
    m_BecomeVisibleObjects.clear();
    m_NearestBecomeVisible.clear();
    m_BecomeInvisibleObjects.clear();
}

}  // namespace client
