#include "client/scene/live/SceneObjectLayer.h"

#include "engine/render/Camera.h"

namespace client {

SceneObjectLayer::SceneObjectLayer(eSceneLayer id, Objects objects, bool enableCullGroup)
    : id_(id), m_AllObjects(std::move(objects)) {
    for (const std::shared_ptr<LiveSceneObj>& object : m_AllObjects)
        if (object->config().activeBoundRadius > 0 && !IsLeftToTriggers(id, object->config()))
            m_VisObjects.push_back(object);
    if (!enableCullGroup) return;
    m_LastChange.resize(m_VisObjects.size());
    m_CullingGroup = MakeCullingGroup();
}

std::unique_ptr<CullingGroup> SceneObjectLayer::MakeCullingGroup() {
    auto spheres = std::make_shared<std::vector<BoundingSphere>>();
    for (const std::shared_ptr<LiveSceneObj>& object : m_VisObjects)
        spheres->push_back({object->config().position, object->config().activeBoundRadius});
    auto group = std::make_unique<CullingGroup>();
    group->SetSpheres(spheres);
    group->SetCount(int(spheres->size()));
    group->onStateChanged = [this](const CullingGroupEvent& event) { OnStateChanged(event); };
    return group;
}

void SceneObjectLayer::SetCamera(Camera* camera) {
    if (m_CullingGroup && m_CullingGroup->targetCamera() != camera) m_CullingGroup->SetTargetCamera(camera);
}

void SceneObjectLayer::SetCutSceneCamera(Camera* camera) {
    if (!m_CullingGroup) return;
    if (camera) {
        if (!cutSceneGroup_) cutSceneGroup_ = MakeCullingGroup();
        return cutSceneGroup_->SetTargetCamera(camera);
    }
    const std::unique_ptr<CullingGroup> ended = std::exchange(cutSceneGroup_, nullptr);
    for (int i = 0; ended && i < ended->count(); ++i)
        if (ended->IsVisible(i) && !m_CullingGroup->IsVisible(i)) AddTo(m_BecomeInvisibleObjects, i);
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
    cutSceneGroup_ = nullptr;
    for (const std::shared_ptr<LiveSceneObj>& object : m_AllObjects) object->Kill();
    m_AllObjects.clear();
    m_VisObjects.clear();
    m_BecomeVisibleObjects.clear();
    m_NearestBecomeVisible.clear();
    m_BecomeInvisibleObjects.clear();
}

}  // namespace client
