#include "client/gamestate/trees/WorldTasks.h"

#include "client/entity/world/EntityManager.h"

namespace client {

// ---- touches

GestureSignal* GetTouchPosition::Source() const {
    switch (evtType.As<int>()) {
        case eTouchStart:
            return &Gestures::touchStart;
        case eTouchDown:
            return &Gestures::touchDown;
        case eTouchUp:
            return &Gestures::touchUp;
        default:
            return nullptr;
    }
}

// Makes the task listen for touches from the start of each run of the tree, even before its first tick.
void GetTouchPosition::SetUp() {
    tree().started.Add({this, &GetTouchPosition::Listen});
    tree().restarted.Add({this, &GetTouchPosition::Listen});
}
void GetTouchPosition::Listen(BehaviourTree&) {
    m_HasTouched = false;
    if (GestureSignal* source = Source()) source->AddUnique({this, &GetTouchPosition::OnTouch});
}
void GetTouchPosition::OnTouch(const Gesture& gesture) {
    m_HasTouched = true;
    touchScreenPosition = Vec3{gesture.position.x, gesture.position.y, 0};
}
TaskStatus GetTouchPosition::Tick() {
    return std::exchange(m_HasTouched, false) ? TaskStatus::Success : TaskStatus::Failure;
}
void GetTouchPosition::TreeEnd() {
    if (GestureSignal* source = Source()) source->Remove({this, &GetTouchPosition::OnTouch});
}

// ---- entities

std::array<TreeValue*, 10> GetEntities::Outputs() {
    return {&storeValue0, &storeValue1, &storeValue2, &storeValue3, &storeValue4,
            &storeValue5, &storeValue6, &storeValue7, &storeValue8, &storeValue9};
}

TaskStatus GetEntities::Tick() {
    const EntityManager* entities = EntityManager::Instance();
    if (!entities) return TaskStatus::Success;
    const std::vector<Creature*> found = entities->GetEntitiesByID(id.As<uint32_t>(), entityType);
    const auto outputs = Outputs();
    for (size_t i = 0; i < found.size() && i < outputs.size(); ++i) *outputs[i] = &found[i]->sceneObject();
    return TaskStatus::Success;
}

void GetEntities::Reset() {
    id = 0;
    for (TreeValue* output : Outputs()) *output = nullptr;
}

}  // namespace client
