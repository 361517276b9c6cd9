// A sphere on the map. When the local player enters or leaves it, the Lua scripts are notified or behaviour trees
// start. It must be below the `AreaTriggerManager` to which the map's `MapResInfo` refers as `_areaTriggerMgr`:
//
//     {"name": "Triggers", "components": {"AreaTriggerManager": {}}, "children": [
//         {"name": "Bridge", "position": [40, 0, 12], "components": {"AreaTrigger": {
//             "triggetType": 1, "_eventID": 7, "_triggerSize": 3, "_totalUseCount": 5}}},
//         {"name": "Bell", "position": [52, 0, 30], "components": {
//             "AreaTrigger": {"triggetType": 2, "_triggerSize": 2},
//             "BehaviourTree": {"group": 0, "startWhenEnabled": false, "externalBehaviour": "Ring"}}}]}
//
// The first one calls onAreaEvent(1, 7, 0) in the scripts' input table when the player enters, and passes 3 instead of
// 1 when the player leaves. The second one starts the behaviour trees of group 0 on entering and of group 1 on leaving.
// The states `Enter` and `Leave` last for one check. After `_totalUseCount` uses the state is `Dead`.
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
    float _triggerSize = 1;  // the sphere's radius in metres
    Ref<DynamicObjBase> _dynamicObj;
    // the behaviour trees to start; if empty, those on its own object
    std::vector<Ref<BehaviourTree>> _behaviorTreeProxy;
    std::string cameraEffectName;

    TriggerState CheckEventState(const Vec3& mainPos);
    TriggerState state() const { return _triggerState; }
    // Resets its state. `index` is its number in the manager.
    void ResetTrigger(int index);
    // Shows `_dynamicObj` and restarts the behaviour trees of group `id`.
    void EnableBehavior(int id);
    void DisableBehavior();
    void MaxTotalUseCount() { _totalUseCount = std::numeric_limits<int>::max(); }
    // Treats the player as having left the sphere.
    void OnLeaveScene();

    void Awake() override;

    BOOST_DESCRIBE_CLASS(AreaTrigger, (Component),
                         (triggetType, _totalUseCount, _eventID, _triggerSize, _dynamicObj, _behaviorTreeProxy,
                          cameraEffectName, MaxTotalUseCount, ResetTrigger),
                         (), ())

private:
    // Notifies the listeners that the player has entered (`type` 1) or left (3) the sphere.
    void Tell(int type, int behavior);

    TriggerState _triggerState = TriggerState::Other;
    int _curUseCount = 0, _index = -1;
};

// Markers for authors of maps. The game doesn't read them.
MARKER(SESceneAreaTrigger)
MARKER(SESceneClientTriggerBase)

}  // namespace client
