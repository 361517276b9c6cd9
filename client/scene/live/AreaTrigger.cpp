/*
 * Turns the distance between a position and the sphere into enter and leave notices and counts the
 * uses. CheckEventState moves the state and passes each change to Tell, which calls the scripts'
 * callback or starts behaviour trees through EnableBehavior. ResetTrigger should run first: from
 * the initial state `Other`, a check inside the sphere gives `Inside` without a notice or a
 * counted use.
 */
#include "client/scene/live/AreaTrigger.h"

#include "client/scene/live/AreaTriggerManager.h"
#include "client/scene/objects/DynamicObjBase.h"
#include "engine/core/Attempt.h"

namespace client {

void AreaTrigger::Awake() {
    if (!_behaviorTreeProxy.empty()) return;
    for (BehaviourTree* tree : sceneObject().GetComponents<BehaviourTree>()) _behaviorTreeProxy.emplace_back(tree);
}

void AreaTrigger::ResetTrigger(int index) {
    _index = index;
    _triggerState = TriggerState::OutSide;
    _curUseCount = 0;
}

// Updates the state for the player's position and notifies the listeners. Sets the state first, because a listener may
// leave the map.
TriggerState AreaTrigger::CheckEventState(const Vec3& mainPos) {
    // The stored state is kept, so a player who was inside is still reported as leaving if the
    // object is active again later.
    if (!sceneObject().activeInHierarchy()) return TriggerState::OutSide;
    if (_triggerState == TriggerState::Dead) return TriggerState::Dead;
    const bool isInside = Distance(transform().position(), mainPos) < _triggerSize;
    if (isInside && _triggerState == TriggerState::OutSide) {
        if (_curUseCount >= _totalUseCount) return _triggerState = TriggerState::Dead;
        ++_curUseCount;
        _triggerState = TriggerState::Enter;
        Tell(1, 0);
        return TriggerState::Enter;
    }
    const bool wasInside = _triggerState == TriggerState::Inside || _triggerState == TriggerState::Enter;
    if (!isInside && wasInside) {
        // With a total of 2, the first departure finds a count of 1 and gives `Leave`, the second
        // finds 2 and gives `Dead`. The listeners are told in both cases.
        const bool isUsedUp = _curUseCount >= _totalUseCount;
        _triggerState = isUsedUp ? TriggerState::Dead : TriggerState::Leave;
        Tell(3, 1);
        return isUsedUp ? TriggerState::Dead : TriggerState::Leave;
    }
    return _triggerState = isInside ? TriggerState::Inside : TriggerState::OutSide;
}

// Notifies the listeners. Their errors are logged, because they must not interrupt a change of the map.
void AreaTrigger::Tell(int type, int behavior) {
    Attempt(Describe(), [&] {
        if (triggetType == TriggerType::BehaviourTree)
            EnableBehavior(behavior);
        else if (triggetType == TriggerType::Lua && AreaTriggerManager::onAreaEvent)
            AreaTriggerManager::onAreaEvent(type, _eventID, _index);
    });
}

void AreaTrigger::EnableBehavior(int id) {
    if (_dynamicObj) _dynamicObj->SetObjActive(true);
    for (const Ref<BehaviourTree>& tree : std::vector(_behaviorTreeProxy)) {
        if (!tree || tree->group != id) continue;
        // Stopped first so that a tree which is still running starts over.
        tree->DisableBehaviour();
        tree->EnableBehaviour();
    }
}

void AreaTrigger::DisableBehavior() {
    for (const Ref<BehaviourTree>& tree : std::vector(_behaviorTreeProxy))
        if (tree) tree->DisableBehaviour();
}

void AreaTrigger::OnLeaveScene() {
    // The distant point takes the normal leave path, so triggers without the player send no
    // notice.
    CheckEventState(Vec3::one * -10000);
}

}  // namespace client
