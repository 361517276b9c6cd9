// Tests the local player against the map's area triggers, every frame from the moment the scripts say that the scene is
// ready (MapManager::SetSceneReadyInGameLogic).
#pragma once

#include "client/scene/live/AreaTrigger.h"

namespace client {

class AreaTriggerManager : public Component {
public:
    // Tells the scripts: 1 entered or 3 left, the trigger's event, its number. The player's input sets this.
    static inline std::function<void(int type, int eventID, int index)> onAreaEvent;

    // Takes the triggers that the map has below this object.
    void Init();
    // More of them, which go with the map.
    void AddTrigger(SceneObject& triggerRoot);
    void ClearTrigger();
    void AreaCheck();
    // Those that the player is in hear that he leaves.
    void OnLeaveScene();

    // By the trigger's number; unknown ones do nothing.
    void EnableBehavior(int triggerIndex, int behaviorID);
    void DisableBehavior(int index);

    void Update() override { AreaCheck(); }

    BOOST_DESCRIBE_CLASS(AreaTriggerManager, (Component), (), (), ())

private:
    void Take(const SceneObject& root);
    AreaTrigger* Find(int index) const;

    std::vector<Ref<AreaTrigger>> _areaTriggerMaps;  // by number
    std::vector<Ref<SceneObject>> _addtionTriggerNode;
};

}  // namespace client
