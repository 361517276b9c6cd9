// A sphere on the map: when the local player enters or leaves it, the scripts hear of it, or behaviour trees start. It
// lies below the `AreaTriggerManager` that the map's `MapResInfo` names as its `_areaTriggerMgr`:
//
//     {"name": "Triggers", "components": {"AreaTriggerManager": {}}, "children": [
//         {"name": "Bridge", "position": [40, 0, 12], "components": {"AreaTrigger": {
//             "triggetType": 1, "_eventID": 7, "_triggerSize": 3, "_totalUseCount": 5}}},
//         {"name": "Bell", "position": [52, 0, 30], "components": {
//             "AreaTrigger": {"triggetType": 2, "_triggerSize": 2},
//             "BehaviourTree": {"group": 0, "startWhenEnabled": false, "externalBehaviour": "Ring"}}}]}
//
// The first one calls the input table of the scripts: onAreaEvent(1, 7, 0), and with 3 for leaving. The second starts
// the trees of group 0 on entering, of group 1 on leaving. `Enter` and `Leave` last one check each. After its last use
// a trigger is dead.
#pragma once

#include "client/Common.h"
#include "engine/behaviour/BehaviourTree.h"

namespace client {

class AreaTriggerManager;
class DynamicObjBase;

enum class TriggerType { None = 0, Lua = 1, BehaviourTree = 2, CameraEffect = 3 };
BOOST_DESCRIBE_ENUM(TriggerType, None, Lua, BehaviourTree, CameraEffect)
enum class TriggerState { Enter = 1, Inside = 2, Leave = 3, OutSide = 4, Dead = 5, Other = 6 };
BOOST_DESCRIBE_ENUM(TriggerState, Enter, Inside, Leave, OutSide, Dead, Other)

class AreaTrigger : public Component {
public:
    TriggerType triggetType = TriggerType::None;
    int _totalUseCount = 1, _eventID = -1;
    float _triggerSize = 1;  // metres
    Ref<DynamicObjBase> _dynamicObj;
    std::vector<Ref<BehaviourTree>> _behaviorTreeProxy;  // without any, those on its own object
    std::string cameraEffectName;

    TriggerState CheckEventState(const Vec3& mainPos);
    TriggerState state() const { return _triggerState; }
    // Taken over by a manager, as its trigger of this number.
    void ResetTrigger(int index);
    // Shows the object that belongs to it and starts the behaviour trees of one group anew.
    void EnableBehavior(int id);
    void DisableBehavior();
    void MaxTotalUseCount() { _totalUseCount = std::numeric_limits<int>::max(); }
    // As if the player had gone far away.
    void OnLeaveScene();

    void Awake() override;

    BOOST_DESCRIBE_CLASS(AreaTrigger, (Component),
                         (triggetType, _totalUseCount, _eventID, _triggerSize, _dynamicObj, _behaviorTreeProxy,
                          cameraEffectName, MaxTotalUseCount, ResetTrigger),
                         (), ())

private:
    // 1 for entering, 3 for leaving.
    void Tell(int type, int behavior);

    TriggerState _triggerState = TriggerState::Other;
    int _curUseCount = 0, _index = -1;
};

// Where somebody who makes a map wants one. The game reads neither.
MARKER(SESceneAreaTrigger)
MARKER(SESceneClientTriggerBase)

}  // namespace client
