/*
 * Switches the map's obstacles, event areas and selective gates on and off. SetTriggerRects sorts
 * the rectangles into obstacles and events, whose effects are then shown or hidden by id;
 * obstacles also block the navigation mesh through pooled objects. Rectangles can share an effect,
 * so HideEffects consults both lists before one disappears. Gates are independent of the
 * rectangles: the type and value last passed to ShowSelectiveObstacle are kept and applied again
 * when InitSelectiveObstacle or AddSelectiveObstacle rebuilds their list.
 */
#include "client/scene/live/MapObstacles.h"

#include "client/frame/config/SceneDefault.h"
#include "client/scene/ground/PhysicsUtil.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"
#include "engine/physics/Collider.h"

namespace client {

// ---- obstacles and event areas, which are rectangles

void MapObstacles::SetTriggerRects(const std::shared_ptr<const SESceneData>& scene, const SceneObjectLayer* effects) {
    using enum SETriggerRectData::Tag;
    Rects obstacles;
    const Rects before = std::exchange(EventList, {});
    // The shared pointer made for each rectangle points to `data` but shares ownership of the
    // whole scene data. The rectangles therefore stay valid after the caller has released `scene`.
    for (const auto& [key, data] : scene->triggetRects) {
        if (data.tag != Obstacle && data.tag != Event && data.tag != EventAndAttributeArea) continue;
        (data.tag == Obstacle ? obstacles : EventList)
            .push_back(std::make_shared<TriggerRect>(std::shared_ptr<const SETriggerRectData>(scene, &data), effects));
    }
    // From here on the list counts as loaded, even if it is empty.
    ObstacleList = std::move(obstacles);
    // Events that were active stay active if the new data still contains them.
    for (const std::shared_ptr<TriggerRect>& each : before)
        if (each->active) ActiveEventTrigger(each->data().id);
    // Runs after the surviving events are active again, so that an effect which they still show
    // isn't switched off. If events 4 and 5 shared an effect and only 5 remains, the effect stays.
    for (const std::shared_ptr<TriggerRect>& each : before)
        if (each->active) HideEffects(*each);
}

std::shared_ptr<TriggerRect> MapObstacles::Find(const Rects& rects, int id) {
    for (const std::shared_ptr<TriggerRect>& rect : rects)
        if (rect->data().id == id) return rect;
    return nullptr;
}

// Treats the ids as the complete set of active obstacles. With obstacles 3, 4 and 5 and the ids
// {3, 9}, 3 becomes active, 4 and 5 inactive, and 9 is ignored. The result tells whether the map
// has obstacles, not whether the ids were found.
bool MapObstacles::SetObstacleActive(const std::vector<int>& ObstacleIDS) {
    if (!ObstacleList) {
        LogError("ObstacleList not loaded");
        return false;
    }
    const Rects all = *ObstacleList;
    for (const std::shared_ptr<TriggerRect>& each : all) SetActive(*each, Contains(ObstacleIDS, each->data().id));
    for (const std::shared_ptr<TriggerRect>& each : Rects(EventList))
        if (each->active) each->ActiveSceneObj();  // restores effects that an obstacle shares with an active event
    return !all.empty();
}

void MapObstacles::SetObstacleActive(int obstacleID, int flag) {
    if (!ObstacleList) return;
    if (auto obstacle = Find(*ObstacleList, obstacleID)) SetActive(*obstacle, flag != 0);
}

// Activates or deactivates an obstacle. One that is already active shows its effects again, because they may have been
// hidden before the server's list arrived.
void MapObstacles::SetActive(TriggerRect& obstacle, bool active) {
    // The flag is changed before any effect is hidden, so that the search for other users of an
    // effect meets the new state.
    const bool changes = std::exchange(obstacle.active, active) != active;
    if (active)
        obstacle.ActiveSceneObj();
    else if (changes)
        HideEffects(obstacle);
    // Only a real change reaches the navigation mesh, so deactivating an obstacle that was never
    // active creates no object for it.
    if (changes) ShowNavMeshObstacle(obstacle.data(), active);
}

void MapObstacles::ActiveEventTrigger(int eventID) {
    const std::shared_ptr<TriggerRect> event = Find(EventList, eventID);
    if (!event) return;
    event->active = true;
    event->ActiveSceneObj();
}
void MapObstacles::DisactiveEventTrigger(int eventID) {
    const std::shared_ptr<TriggerRect> event = Find(EventList, eventID);
    if (!event) return;
    event->active = false;
    HideEffects(*event);
}

void MapObstacles::HideEffects(TriggerRect& rect) {
    // The callback returns true for an effect that some event or obstacle in the current lists
    // still shows.
    rect.DisactiveSceneObj([this](const LiveSceneObj& effect) {
        const auto shows = [&](const std::shared_ptr<TriggerRect>& each) { return each->Shows(effect); };
        return std::any_of(EventList.begin(), EventList.end(), shows) ||
               (ObstacleList && std::any_of(ObstacleList->begin(), ObstacleList->end(), shows));
    });
}

void MapObstacles::ClearObstacleEffect(bool loadNewMap) {
    const Rects obstacles = ObstacleList ? std::exchange(*ObstacleList, {}) : Rects();
    // If the map stays, the events are kept, because SetTriggerRects needs them to carry over
    // which ones are active. The obstacles' effects are then hidden without regard to sharing;
    // reactivating the events shows theirs again.
    if (loadNewMap) return EventList.clear();
    for (const std::shared_ptr<TriggerRect>& obstacle : obstacles) obstacle->DisactiveSceneObj();
}

// ---- obstacles in the navigation mesh

void MapObstacles::ShowNavMeshObstacle(const SETriggerRectData& data, bool flag) {
    // Creates an empty entry for a new id. An entry whose object has been destroyed is filled
    // again in the same way.
    Ref<NavMeshObstacle>& obstacle = NavMeshObstacleMap[data.id];
    if (!obstacle) obstacle = &MakeObstacle(data);
    obstacle->sceneObject().SetActive(flag);
}

NavMeshObstacle& MapObstacles::MakeObstacle(const SETriggerRectData& data) {
    // Must come before the test for an empty pool, since the last entry is dereferenced below.
    RemoveDead(mNavMeshObstaclePool);
    if (mNavMeshObstaclePool.empty()) {
        SceneObject& fresh = SceneObject::Create("Obstacle", &obstacleParent());
        // Stays inactive until ShowNavMeshObstacle switches it on, by which time its position and
        // size are set.
        fresh.SetActive(false);
        mNavMeshObstaclePool.emplace_back(&fresh.AddComponent<NavMeshObstacle>());
        fresh.AddComponent<BoxCollider>();
    }
    NavMeshObstacle& obstacle = *mNavMeshObstaclePool.back();
    mNavMeshObstaclePool.pop_back();
    SceneObject& object = obstacle.sceneObject();
    object.SetLayer(SceneDefault::LAYER_WALL);
    // The rectangle's top and bottom lie on the z axis. With left 10, right 14, bottom 20 and top
    // 26, the centre is x = 12, z = 23 at terrain height, and the obstacle measures 4 by 5 by 6.
    // The collider has the same base but a height of 255.
    object.transform().SetPosition(
        PhysicsUtil::GetTerrainPosition(Vec3{(data.left + data.right) / 2, 0, (data.bottom + data.top) / 2}));
    obstacle.carving = obstacle.carveOnlyStationary = true;
    obstacle.size = {data.right - data.left, 5, data.top - data.bottom};
    object.GetComponent<BoxCollider>()->size = {obstacle.size.x, 255, obstacle.size.z};
    return obstacle;
}

void MapObstacles::ClearNavMeshObstacle() {
    for (const auto& [id, obstacle] : std::exchange(NavMeshObstacleMap, {})) {
        if (!obstacle) continue;
        // Switched off and returned to the pool rather than destroyed, so that MakeObstacle can
        // reuse it with another rectangle.
        obstacle->sceneObject().SetActive(false);
        mNavMeshObstaclePool.push_back(obstacle);
    }
}

// ---- gates that stop only some players

template <class IsStanding>
void MapObstacles::SwitchGates(IsStanding isStanding) {
    for (const Ref<SelectiveObstacle>& gate : std::vector(mSelectiveObstacleList))
        if (gate) gate->SetActive(isStanding(*gate));
}

void MapObstacles::ShowSelectiveObstacle(int type, int value) {
    // Gates that match the type and value open, and all others stand.
    SwitchGates([&](const SelectiveObstacle& gate) { return !gate.Matches(type, value); });
    s_type = type;
    s_Value = value;
}
void MapObstacles::HideSelectiveObstacle(int type, int value) {
    // The reverse of ShowSelectiveObstacle: only matching gates stand. The remembered type and
    // value don't change, so the next rebuild of the list applies the last ShowSelectiveObstacle
    // again.
    SwitchGates([&](const SelectiveObstacle& gate) { return gate.Matches(type, value); });
}

void MapObstacles::InitSelectiveObstacle() {
    mSelectiveObstacleList.clear();
    const SceneObject* root = selectiveObstacleRoot();
    if (!root) return;
    for (SelectiveObstacle* gate : root->GetComponentsInChildren<SelectiveObstacle>())
        mSelectiveObstacleList.emplace_back(gate);
    ShowSelectiveObstacle(s_type, s_Value);
}

void MapObstacles::AddSelectiveObstacle(SceneObject& obstacleRoot) {
    SceneObject* root = selectiveObstacleRoot();
    if (!root) return;
    // Replaces the present gates instead of adding to them. `obstacleRoot` must not lie below the
    // map's own root for gates, because everything with a gate there is destroyed now.
    ClearSelectiveObstacle();
    for (SelectiveObstacle* gate : obstacleRoot.GetComponentsInChildren<SelectiveObstacle>()) {
        // Moved below the map's root so that the next ClearSelectiveObstacle finds and destroys
        // them.
        gate->transform().SetParent(&root->transform());
        mSelectiveObstacleList.emplace_back(gate);
    }
    ShowSelectiveObstacle(s_type, s_Value);
}

void MapObstacles::ClearSelectiveObstacle() {
    if (const SceneObject* root = selectiveObstacleRoot())
        for (SelectiveObstacle* gate : root->GetComponentsInChildren<SelectiveObstacle>(true))
            DestroyImmediate(gate->sceneObject());
    mSelectiveObstacleList.clear();
}

}  // namespace client
