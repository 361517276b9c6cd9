// The callbacks of an animator: collected while it evaluates, and called in order afterwards.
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

static bool Holds(const AnimatorController::Layer& flat, int machine, int state) {
    for (int at = flat.states[size_t(state)].machine; at >= 0; at = flat.machines[size_t(at)].parent)
        if (at == machine) return true;
    return false;
}

// Collects the exit hooks of a state and of the machines that it leaves. A state or machine that was entered again in
// the meantime isn't reported: its hook is called once, when it is finally left.
void Animator::NoteExit(int layer, const Playing& playing, int to) {
    const auto unlessPresent = [this, layer](Hook hook, auto isPart) -> Hook {
        return [=, this, hook = std::move(hook)] {
            const LayerRun& run = layers_[size_t(layer)];
            const auto isPresent = [&](int state) { return state >= 0 && isPart(state); };
            if (!isPresent(run.current.state) && !isPresent(run.next.state)) hook();
        };
    };
    const size_t first = hooks_.size();
    NoteState(layer, playing, &StateMachineBehaviour::OnStateExit);
    for (size_t i = first; i < hooks_.size(); ++i)
        hooks_[i] = unlessPresent(std::move(hooks_[i]), [left = playing.state](int state) { return state == left; });

    const AnimatorController::Layer& flat = Flat(layer);
    for (int at = flat.states[size_t(playing.state)].machine; at > 0 && !Holds(flat, at, to);
         at = flat.machines[size_t(at)].parent)
        for (const auto& original : flat.machines[size_t(at)].data->behaviours)
            if (original)
                hooks_.push_back(
                    unlessPresent([this, hash = flat.machines[size_t(at)].pathHash,
                                   behaviour = BehaviourFor(original)] { behaviour->OnStateMachineExit(*this, hash); },
                                  [=, this](int state) { return Holds(Flat(layer), at, state); }));
}

void Animator::NoteEvents(AnimationClip& clip, double from, double to, bool isOfState) {
    const Strong<AnimationClip> mixed = isOfState ? nullptr : &clip;
    for (const AnimationEvent& event : EventsBetween(clip, from, to))
        hooks_.push_back([this, event, mixed] {
            const auto goesOn = [&, life = life_] { return life == life_ && (!mixed || mixed == mixed_); };
            SendEvent(sceneObject(), event, goesOn, mixed ? static_cast<const void*>(&mixed_) : this);
        });
}

void Animator::RunHooks() {
    std::move(hooks_.begin(), hooks_.end(), std::back_inserter(due_));
    hooks_.clear();
    // If a hook advances the animator, the hooks that are still due run before the new ones.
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
