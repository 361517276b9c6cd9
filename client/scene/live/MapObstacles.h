// What stands in the way on the present map, and comes and goes: barriers that the server switches, with the effects
// that show them; places of events; and gates for some players only.
#pragma once

#include "client/scene/live/SelectiveObstacle.h"
#include "client/scene/live/TriggerRect.h"

namespace client {

class MapObstacles {
public:
    virtual ~MapObstacles() = default;

    // Sorts a map's rectangles: obstacles and events, by their tags.
    void SetTriggerRects(const std::shared_ptr<const SESceneData>& scene, const SceneObjectLayer* effects);
    // Exactly the obstacles of this list stand. False when the map has none.
    bool SetObstacleActive(const std::vector<int>& ObstacleIDS);
    void SetObstacleActive(int obstacleID, int flag);
    // Shows and hides the effects of an event's place.
    void ActiveEventTrigger(int eventID);
    void DisactiveEventTrigger(int eventID);
    // Before the map goes, or before its rectangles are read anew.
    void ClearObstacleEffect(bool loadNewMap);
    void ClearNavMeshObstacle();

    // Gates: all but those of a pair stand, and that pair counts on the next map, too; or only they stand.
    void ShowSelectiveObstacle(int type, int value);
    void HideSelectiveObstacle(int type, int value);
    void InitSelectiveObstacle();
    // In place of the map's own.
    void AddSelectiveObstacle(SceneObject& obstacleRoot);
    void ClearSelectiveObstacle();

protected:
    // None without a map or when it has no gates.
    virtual SceneObject* selectiveObstacleRoot() const = 0;
    virtual Transform& obstacleParent() const = 0;

private:
    using Rects = std::vector<std::shared_ptr<TriggerRect>>;
    static std::shared_ptr<TriggerRect> Find(const Rects& rects, int id);
    void SetActive(TriggerRect& obstacle, bool active);
    void HideEffects(TriggerRect& rect);  // but those of others that are active
    void ShowNavMeshObstacle(const SETriggerRectData& data, bool flag);
    NavMeshObstacle& MakeObstacle(const SETriggerRectData& data);
    template <class IsStanding>
    void SwitchGates(IsStanding isStanding);

    std::optional<Rects> ObstacleList;  // none before a map's data are there
    Rects EventList;
    std::map<int, Ref<NavMeshObstacle>> NavMeshObstacleMap;
    std::vector<Ref<NavMeshObstacle>> mNavMeshObstaclePool;
    std::vector<Ref<SelectiveObstacle>> mSelectiveObstacleList;
    static inline int s_type = 0, s_Value = 0;
};

}  // namespace client
