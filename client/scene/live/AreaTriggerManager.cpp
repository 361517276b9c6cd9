/*
 * Keeps a numbered list of triggers and checks each of them against the local player's position.
 * Init numbers the triggers below this object, and AddTrigger appends more with the numbers that
 * follow. Scripts get these numbers in onAreaEvent and pass them back to EnableBehavior and
 * DisableBehavior, so they hold only until the list is rebuilt.
 */
#include "client/scene/live/AreaTriggerManager.h"

#include "client/frame/contracts/LocalPlayer.h"
#include "client/scene/live/MapManager.h"

namespace client {

void AreaTriggerManager::Init() {
    _areaTriggerMaps.clear();
    Take(sceneObject());
}

void AreaTriggerManager::AddTrigger(SceneObject& triggerRoot) {
    _addtionTriggerNode.emplace_back(&triggerRoot);
    triggerRoot.transform().SetParent(&transform(), Placement::Local);
    Take(triggerRoot);
}

void AreaTriggerManager::Take(const SceneObject& root) {
    for (AreaTrigger* trigger : root.GetComponentsInChildren<AreaTrigger>()) {
        // The size before appending is the new trigger's number, so it matches its index: after
        // three triggers the next one gets 3.
        trigger->ResetTrigger(int(_areaTriggerMaps.size()));
        _areaTriggerMaps.emplace_back(trigger);
    }
}

void AreaTriggerManager::ClearTrigger() {
    _areaTriggerMaps.clear();
    // The member is emptied before the objects are destroyed, so the loop doesn't depend on it.
    for (const Ref<SceneObject>& root : std::exchange(_addtionTriggerNode, {}))
        if (root) DestroyImmediate(*root);
}

void AreaTriggerManager::AreaCheck() {
    const Transform* hero = LocalPlayer::transform();
    if (!hero || _areaTriggerMaps.empty() || !MapManager::isSceneReadyInGameLogic()) return;
    const Vec3 place = hero->position();
    // A listener may remove all triggers, or destroy this manager.
    const Ref<AreaTriggerManager> self = this;
    // Uses an index and reads the size each time, because a listener that adds or removes triggers
    // would invalidate iterators.
    for (size_t i = 0; self && i < _areaTriggerMaps.size(); ++i)
        if (const Ref<AreaTrigger> trigger = _areaTriggerMaps[i]) trigger->CheckEventState(place);
}

void AreaTriggerManager::OnLeaveScene() {
    for (const Ref<AreaTrigger>& trigger : std::vector(_areaTriggerMaps))
        if (trigger) trigger->OnLeaveScene();
}

AreaTrigger* AreaTriggerManager::Find(int index) const {
    return index >= 0 && index < std::ssize(_areaTriggerMaps) ? _areaTriggerMaps[size_t(index)].get() : nullptr;
}
void AreaTriggerManager::EnableBehavior(int triggerIndex, int behaviorID) {
    if (AreaTrigger* trigger = Find(triggerIndex)) trigger->EnableBehavior(behaviorID);
}
void AreaTriggerManager::DisableBehavior(int index) {
    if (AreaTrigger* trigger = Find(index)) trigger->DisableBehavior();
}

}  // namespace client
