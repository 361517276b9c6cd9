// Parts of the current map that can be switched on and off: barriers controlled by the server, with their effects; the
// effects of event areas; and gates that only stop some players.
#pragma once

#include "client/scene/live/SelectiveObstacle.h"
#include "client/scene/live/TriggerRect.h"

namespace client {

class MapObstacles {
public:
    virtual ~MapObstacles() = default;

    // Splits the map's rectangles into obstacles and events by their tags.
    void SetTriggerRects(const std::shared_ptr<const SESceneData>& scene, const SceneObjectLayer* effects);
    // Activates the obstacles in the list and deactivates all others. Returns false if the map has no obstacles.
    bool SetObstacleActive(const std::vector<int>& ObstacleIDS);
    void SetObstacleActive(int obstacleID, int flag);
    // Show and hide the effects of an event's area.
    void ActiveEventTrigger(int eventID);
    void DisactiveEventTrigger(int eventID);
    // Removes all obstacles. Also hides their effects, unless the whole map is about to be unloaded (`loadNewMap`).
    void ClearObstacleEffect(bool loadNewMap);
    void ClearNavMeshObstacle();

    // ShowSelectiveObstacle opens the gates with this type and value and closes all others, also on later maps.
    // HideSelectiveObstacle closes the gates with this type and value and opens all others.
    void ShowSelectiveObstacle(int type, int value);
    void HideSelectiveObstacle(int type, int value);
    void InitSelectiveObstacle();
    // Destroys the map's gates and uses those below `obstacleRoot` instead.
    void AddSelectiveObstacle(SceneObject& obstacleRoot);
    void ClearSelectiveObstacle();

protected:
    // Returns the parent object of the map's gates. Null if there is no map or if it has no gates.
    virtual SceneObject* selectiveObstacleRoot() const = 0;
    virtual Transform& obstacleParent() const = 0;

private:
    using Rects = std::vector<std::shared_ptr<TriggerRect>>;
    static std::shared_ptr<TriggerRect> Find(const Rects& rects, int id);
    void SetActive(TriggerRect& obstacle, bool active);
    // hides the rectangle's effects, except those that other active rectangles need
    void HideEffects(TriggerRect& rect);
    void ShowNavMeshObstacle(const SETriggerRectData& data, bool flag);
    NavMeshObstacle& MakeObstacle(const SETriggerRectData& data);
    template <class IsStanding>
    void SwitchGates(IsStanding isStanding);

    std::optional<Rects> ObstacleList;  // nothing until the first map's data has been loaded
    Rects EventList;
    std::map<int, Ref<NavMeshObstacle>> NavMeshObstacleMap;
    std::vector<Ref<NavMeshObstacle>> mNavMeshObstaclePool;
    std::vector<Ref<SelectiveObstacle>> mSelectiveObstacleList;
    static inline int s_type = 0, s_Value = 0;
};

}  // namespace client
