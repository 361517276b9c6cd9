// Tests the local player's position against the map's area triggers, in every frame once the scripts have reported that
// the scene is ready (MapManager::SetSceneReadyInGameLogic).
#pragma once

#include "client/scene/live/AreaTrigger.h"

namespace client {

class AreaTriggerManager : public Component {
public:
    // Notifies the scripts. `type` is 1 for entering and 3 for leaving; `index` is the trigger's number. Assigned at
    // start-up (PlayerInput::OnAreaEvent).
    static inline std::function<void(int type, int eventID, int index)> onAreaEvent;

    // Registers the triggers below this object.
    void Init();
    // Adds further triggers, which are destroyed with the map.
    void AddTrigger(SceneObject& triggerRoot);
    void ClearTrigger();
    void AreaCheck();
    // Makes the triggers that contain the player report that the player leaves.
    void OnLeaveScene();

    // Start and stop the behaviour trees of a trigger. Unknown trigger numbers are ignored.
    void EnableBehavior(int triggerIndex, int behaviorID);
    void DisableBehavior(int index);

    void Update() override { AreaCheck(); }

    BOOST_DESCRIBE_CLASS(AreaTriggerManager, (Component), (), (), ())

private:
    void Take(const SceneObject& root);
    AreaTrigger* Find(int index) const;

    std::vector<Ref<AreaTrigger>> _areaTriggerMaps;  // indexed by trigger number
    std::vector<Ref<SceneObject>> _addtionTriggerNode;
};

}  // namespace client
