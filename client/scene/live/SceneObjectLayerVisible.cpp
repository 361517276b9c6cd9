// Limits how many objects of a map appear and disappear in a frame, and decides how long hidden ones stay in memory.
#include "client/scene/live/SceneObjectLayer.h"
#include "client/scene/objects/LiveSceneObj.h"
#include "engine/core/Time.h"

namespace client {

// How many objects appear in a frame: few if they have to be loaded, more if they only have to be switched on.
constexpr int loadedPerFrame = 4, switchedOnPerFrame = 32;
// How many of the nearest objects are chosen at once: a share of those that wait, but at least `fewestChosen`.
// Searching thousands of objects for the next ones in every frame would take too long.
constexpr size_t fewestChosen = 32, chosenShare = 64;
constexpr float goingInterval = 1;  // seconds until the next objects disappear
// How many objects disappear at once: a share of those that wait, but at least `fewestGoing`. A fixed number would be
// too small for a hero who rides across a large map.
constexpr size_t fewestGoing = 2, goingShare = 15;

void SceneObjectLayer::OnStateChanged(const CullingGroupEvent& event) {
    const auto sees = [&](const auto& group) { return group && group->IsVisible(event.index); };
    if (event.hasBecomeVisible())
        AddTo(m_BecomeVisibleObjects, event.index);
    else if (event.hasBecomeInvisible() && !sees(m_CullingGroup) && !sees(cutSceneGroup_))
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

void SceneObjectLayer::RemoveNeedless(Queue& queue, bool visible) const {
    std::erase_if(queue, [&](const Change& each) {
        const size_t index = size_t(each.index);
        return m_LastChange[index] != each.number || m_VisObjects[index]->isVisible() == visible;
    });
}

void SceneObjectLayer::Sort(Queue& queue, size_t count, First first) const {
    const CullingGroup* group = cutSceneGroup_ && first == First::Nearest ? cutSceneGroup_.get() : m_CullingGroup.get();
    const Camera* camera = group ? group->targetCamera() : nullptr;
    const Vec3 eye = camera ? camera->transform().position() : Vec3();
    const float sign = first == First::Nearest ? 1 : -1;
    // Reads each position only once, since they are scattered in memory.
    std::vector<std::pair<float, Change>> byDistance;
    byDistance.reserve(queue.size());
    for (const Change& each : queue)
        if (m_LastChange[size_t(each.index)] == each.number)
            byDistance.emplace_back(sign * SqrDistance(eye, m_VisObjects[size_t(each.index)]->config().position), each);
    const auto end = byDistance.begin() + ptrdiff_t(std::min(count, byDistance.size()));
    std::ranges::partial_sort(byDistance, end, {}, [](const auto& each) { return each.first; });
    queue.resize(byDistance.size());
    std::ranges::transform(byDistance, queue.begin(), [](const auto& each) { return each.second; });
}

std::shared_ptr<LiveSceneObj> SceneObjectLayer::TakeNearest() {
    for (;;) {
        std::shared_ptr<LiveSceneObj> next = TakeNext(m_NearestBecomeVisible);
        if (next || m_BecomeVisibleObjects.empty()) return next;
        RemoveNeedless(m_BecomeVisibleObjects, true);
        const size_t count = std::max(fewestChosen, m_BecomeVisibleObjects.size() / chosenShare);
        Sort(m_BecomeVisibleObjects, count, First::Nearest);
        const auto end = m_BecomeVisibleObjects.begin() + ptrdiff_t(std::min(count, m_BecomeVisibleObjects.size()));
        m_NearestBecomeVisible.assign(m_BecomeVisibleObjects.begin(), end);
        m_BecomeVisibleObjects.erase(m_BecomeVisibleObjects.begin(), end);
    }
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
    for (int left = switchedOnPerFrame; left > 0;) {
        const std::shared_ptr<LiveSceneObj> next = TakeNearest();
        if (!next) return;
        left -= next->renderObject() ? 1 : switchedOnPerFrame / loadedPerFrame;
        next->OnEnterBound();
    }
}

void SceneObjectLayer::TickInvisible() {
    if (!Time::IsDue(m_ObjectToBeInvisibleCheckTimePass, goingInterval)) return;
    RemoveNeedless(m_BecomeInvisibleObjects, false);
    const size_t count = std::max(fewestGoing, m_BecomeInvisibleObjects.size() / goingShare);
    Sort(m_BecomeInvisibleObjects, count, First::Farthest);  // the player may turn back to what is near
    for (size_t left = count; left > 0; --left) {
        const std::shared_ptr<LiveSceneObj> next = TakeNext(m_BecomeInvisibleObjects);
        if (!next) return;
        next->OnLeaveBound();
    }
}

// What is near the camera stays, even behind it: its colliders stop the camera, and creatures walk on them.
void SceneObjectLayer::CheckInvisibleTimeout() {
    constexpr float nearby = 100;  // metres
    const Camera* camera = m_CullingGroup ? m_CullingGroup->targetCamera() : nullptr;
    const Vec3 eye = camera ? camera->transform().position() : Vec3();
    for (const std::shared_ptr<LiveSceneObj>& object : m_VisObjects) {
        const SceneObjConfig& config = object->config();
        if (!camera || Distance(eye, config.position) > nearby + config.activeBoundRadius)
            object->CheckInvisibleTimeout();
    }
}

}  // namespace client
