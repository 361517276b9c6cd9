#include "client/scene/live/SceneObjectLayer.h"

#include "engine/core/Time.h"
#include "engine/render/Camera.h"

namespace client {

SceneObjectLayer::SceneObjectLayer(eSceneLayer id, Objects objects, bool enableCullGroup)
    : id_(id), m_AllObjects(std::move(objects)) {
    for (const std::shared_ptr<LiveSceneObj>& object : m_AllObjects)
        if (object->config().activeBoundRadius > 0 && !object->config().isTriggerReferenced)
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

void SceneObjectLayer::OnStateChanged(const CullingGroupEvent& event) {
    if (event.hasBecomeVisible())
        AddTo(m_BecomeVisibleObjects, event.index);
    else if (event.hasBecomeInvisible())
        AddTo(m_BecomeInvisibleObjects, event.index);
}

std::shared_ptr<LiveSceneObj> SceneObjectLayer::TakeNext(Queue& queue) {
    while (!queue.empty()) {
        const Change next = queue.front();
        queue.pop_front();
        if (m_LastChange[size_t(next.index)] == next.number) return m_VisObjects[size_t(next.index)];
    }
    return nullptr;
}

void SceneObjectLayer::CheckVisible(const Vec3& position, float radius) {
    if (m_CullingGroup) {
        TickVisible();
        TickInvisible();
        return;
    }
    for (size_t i = 0; i < m_VisObjects.size(); ++i) {
        const std::shared_ptr<LiveSceneObj> object = m_VisObjects[i];  // its coming may end the map
        if (object->config().CheckIsVisible(position, radius))
            object->OnEnterBound();
        else
            object->OnLeaveBound();
    }
}

void SceneObjectLayer::TickVisible() {
    for (int left = m_ObjectToBeVisiblePerTick; left > 0; --left) {
        const std::shared_ptr<LiveSceneObj> next = TakeNext(m_BecomeVisibleObjects);
        if (!next) return;
        next->OnEnterBound();
    }
}

void SceneObjectLayer::TickInvisible() {
    m_ObjectToBeInvisibleCheckTimePass += Time::delta();
    if (m_ObjectToBeInvisibleCheckTimePass < m_ObjectToBeInvisibleCheckInterval) return;
    m_ObjectToBeInvisibleCheckTimePass = 0;
    for (int left = m_ObjectToBeInvisiblePerTick; left > 0; --left) {
        const std::shared_ptr<LiveSceneObj> next = TakeNext(m_BecomeInvisibleObjects);
        if (!next) return;
        next->OnLeaveBound();
    }
}

void SceneObjectLayer::CheckInvisibleTimeout() {
    if (m_CullingGroup) return;
    for (const std::shared_ptr<LiveSceneObj>& object : m_VisObjects) object->CheckInvisibleTimeout();
}

std::shared_ptr<LiveSceneObj> SceneObjectLayer::FindSceneObj(const std::string& name) const {
    for (const std::shared_ptr<LiveSceneObj>& object : m_AllObjects)
        if (object->config().name == name) return object;
    return nullptr;
}

// Those without an activation radius are left to their own rectangles.
void SceneObjectLayer::HideAllTriggeredEffects() {
    for (const std::shared_ptr<LiveSceneObj>& object : m_AllObjects)
        if (object->config().isTriggerReferenced && object->config().activeBoundRadius > 0) object->OnLeaveBound();
}

void SceneObjectLayer::Kill() {
    m_CullingGroup = nullptr;
    for (const std::shared_ptr<LiveSceneObj>& object : m_AllObjects) object->Kill();
    m_AllObjects.clear();
    m_VisObjects.clear();
    m_BecomeVisibleObjects.clear();
    m_BecomeInvisibleObjects.clear();
}

}  // namespace client
