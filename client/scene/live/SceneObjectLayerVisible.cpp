// Limits how many objects of a map appear and disappear in a frame, and decides how long hidden ones stay in memory.
#include "client/scene/live/SceneObjectLayer.h"
#include "client/scene/objects/LiveSceneObj.h"
#include "engine/core/Time.h"

namespace client {

constexpr int comingPerFrame = 4;
constexpr int goingAtOnce = 2;
constexpr float goingInterval = 1;  // seconds until the next `goingAtOnce` objects disappear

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
        // A copy, because its activation may unload the map.
        const std::shared_ptr<LiveSceneObj> object = m_VisObjects[i];
        if (object->config().CheckIsVisible(position, radius))
            object->OnEnterBound();
        else
            object->OnLeaveBound();
    }
}

void SceneObjectLayer::TickVisible() {
    for (int left = comingPerFrame; left > 0; --left) {
        const std::shared_ptr<LiveSceneObj> next = TakeNext(m_BecomeVisibleObjects);
        if (!next) return;
        next->OnEnterBound();
    }
}

void SceneObjectLayer::TickInvisible() {
    m_ObjectToBeInvisibleCheckTimePass += Time::delta();
    if (m_ObjectToBeInvisibleCheckTimePass < goingInterval) return;
    m_ObjectToBeInvisibleCheckTimePass = 0;
    for (int left = goingAtOnce; left > 0; --left) {
        const std::shared_ptr<LiveSceneObj> next = TakeNext(m_BecomeInvisibleObjects);
        if (!next) return;
        next->OnLeaveBound();
    }
}

void SceneObjectLayer::CheckInvisibleTimeout() {
    if (m_CullingGroup) return;
    for (const std::shared_ptr<LiveSceneObj>& object : m_VisObjects) object->CheckInvisibleTimeout();
}

}  // namespace client
