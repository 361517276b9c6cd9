#include "client/actor/model/ActorBehavior.h"

#include "client/assets/loaders/ActionDataSourceLoader.h"
#include "engine/core/Attempt.h"

namespace client {

void ActorBehavior::Start() {
    if (_currentBehaviorTree) return;
    _currentBehaviorTree = &sceneObject().AddComponent<BehaviourTree>([](BehaviourTree& made) {
        made.behaviourName = "ActionRunner";
        made.startWhenEnabled = false;
    });
}

void ActorBehavior::SetBehaviorEvent(OnBehaviorTreeEvent eventcallback, bool handleStart, bool handleEnd,
                                     bool handleRestart) {
    if (!listens_ && _currentBehaviorTree) {
        listens_ = true;
        if (handleStart) _currentBehaviorTree->started.Add({this, &ActorBehavior::OnTreeStart});
        if (handleEnd) _currentBehaviorTree->ended.Add({this, &ActorBehavior::OnTreeEnd});
        if (handleRestart) _currentBehaviorTree->restarted.Add({this, &ActorBehavior::OnTreeRestart});
    }
    behaviorTreeEventCallback = std::move(eventcallback);
}

int ActorBehavior::Tell(const std::string& event) {
    int answer = 1;
    const OnBehaviorTreeEvent listener = behaviorTreeEventCallback;  // copied, because the callback may replace itself
    if (listener) Attempt(Describe(), [&] { answer = listener(event); });
    return answer;
}

void ActorBehavior::OnTreeEnd(BehaviourTree&) {
    if (sceneObject().activeInHierarchy()) StartSequence(TellEnd());
}

Sequence ActorBehavior::TellEnd() {
    co_await EndOfFrame();
    co_await EndOfFrame();
    Tell(const_behaviorTreesEnd);
}

bool ActorBehavior::SetCurrentBehavior(const std::string& name) {
    if (!_currentBehaviorTree) return false;
    if (name == currentBehaviorName) return true;
    Strong<ExternalBehaviour> tree = ExternalBehaviorTreeManager::GetExternalBehaviorTree(name);
    if (!tree) return false;
    currentBehaviorName = name;
    _currentBehaviorTree->SetExternalBehaviour(std::move(tree));
    return true;
}

bool ActorBehavior::EnableBehavior() {
    if (_currentBehaviorTree) _currentBehaviorTree->EnableBehaviour();
    return HasBehaviorTree();
}
bool ActorBehavior::DisableBehavior(bool pause) {
    if (_currentBehaviorTree) _currentBehaviorTree->DisableBehaviour(pause);
    return HasBehaviorTree();
}
int ActorBehavior::GetBehaviorState() const {
    return _currentBehaviorTree ? int(_currentBehaviorTree->executionStatus()) : -1;
}

void ActorBehavior::SetBehaviorValue(const std::string& name, const Variant& value) {
    if (_currentBehaviorTree) _currentBehaviorTree->SetVariable(name, value);
}
Variant ActorBehavior::GetBehaviorValue(const std::string& name) const {
    return _currentBehaviorTree ? _currentBehaviorTree->GetVariable(name) : Variant();
}
void ActorBehavior::SendBehaviorEvent(const std::string& name, const Variant& first, const Variant& second) {
    if (_currentBehaviorTree) _currentBehaviorTree->SendEvent(name, first, second);
}

}  // namespace client
