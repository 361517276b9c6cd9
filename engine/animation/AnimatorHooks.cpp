// What an animator tells others: noted while it evaluates, called in order afterwards.
#include "engine/animation/Animator.h"
#include "engine/animation/ClipEvents.h"
#include "engine/core/Log.h"

namespace engine {

std::shared_ptr<StateMachineBehaviour> Animator::BehaviourFor(const std::shared_ptr<StateMachineBehaviour>& original) {
    std::shared_ptr<StateMachineBehaviour>& copy = behaviours_[original.get()];
    if (!copy) {
        const Type& type = Type::Of(*original);
        void* made = type.make();
        type.Copy(made, dynamic_cast<const void*>(original.get()));
        auto* object = reinterpret_cast<StateMachineBehaviour*>(static_cast<char*>(made) +
                                                                type.OffsetOf(TypeOf<StateMachineBehaviour>()));
        copy.reset(object);
    }
    return copy;
}

void Animator::NoteState(int layer, const Playing& playing,
                         void (StateMachineBehaviour::*call)(Animator&, const AnimatorStateInfo&, int)) {
    const AnimatorController::State& state = Flat(layer).states[size_t(playing.state)];
    const auto& machineBehaviours = Flat(layer).machines[size_t(state.machine)].data->behaviours;
    if (state.data->behaviours.empty() && machineBehaviours.empty()) return;
    AnimatorStateInfo info = InfoOf(layer, playing);
    for (const auto* list : {&state.data->behaviours, &machineBehaviours})
        for (const auto& original : *list)
            if (original)
                hooks_.push_back(
                    [=, this, behaviour = BehaviourFor(original)] { (behaviour.get()->*call)(*this, info, layer); });
}

void Animator::NoteExit(int layer, const Playing& playing, int to) {
    const AnimatorController::Layer& flat = Flat(layer);
    NoteState(layer, playing, &StateMachineBehaviour::OnStateExit);
    int entered = flat.states[size_t(to)].machine;
    auto holds = [&](int machine) {
        for (int at = entered; at >= 0; at = flat.machines[size_t(at)].parent)
            if (at == machine) return true;
        return false;
    };
    for (int at = flat.states[size_t(playing.state)].machine; at > 0 && !holds(at);
         at = flat.machines[size_t(at)].parent)
        for (const auto& original : flat.machines[size_t(at)].data->behaviours)
            if (original)
                hooks_.push_back([this, hash = flat.machines[size_t(at)].pathHash, behaviour = BehaviourFor(original)] {
                    behaviour->OnStateMachineExit(*this, hash);
                });
}

void Animator::NoteEvents(AnimationClip& clip, double from, double to) {
    for (const AnimationEvent& event : EventsBetween(clip, from, to))
        hooks_.push_back(
            [this, event] { SendEvent(sceneObject(), event, [this, life = life_] { return life == life_; }); });
}

void Animator::RunHooks() {
    std::move(hooks_.begin(), hooks_.end(), std::back_inserter(due_));
    hooks_.clear();
    // Who advances the animator in a hook hears first what was still due.
    while (alive() && !due_.empty()) {
        const Hook hook = std::move(due_.front());
        due_.pop_front();
        try {
            hook();
        } catch (const std::exception& e) {
            LogException(e, Describe());
        }
    }
}

void Animator::DisableBehaviours() {
    ++life_;
    hooks_.clear();
    due_.clear();
    auto behaviours = std::exchange(behaviours_, {});
    for (auto& [original, copy] : behaviours) {
        try {
            copy->OnDisable(*this);
        } catch (const std::exception& e) {
            LogException(e, Describe());
        }
    }
}

}  // namespace engine
