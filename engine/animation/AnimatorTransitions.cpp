// Chooses the transitions of an animator from state to state.
#include "engine/animation/Animator.h"

namespace engine {

static bool Holds(const AnimatorCondition& condition, double value) {
    switch (condition.mode) {
        case ConditionMode::If:
            return value != 0;
        case ConditionMode::IfNot:
            return value == 0;
        case ConditionMode::Greater:
            return value > condition.threshold;
        case ConditionMode::Less:
            return value < condition.threshold;
        case ConditionMode::Equals:
            return value == condition.threshold;
        case ConditionMode::NotEqual:
            return value != condition.threshold;
    }
    return false;
}

// Returns whether the transition's conditions hold and its exit time has passed. An exit time below 1 passes once in
// every loop, and must have done so after `since`.
bool Animator::IsOpen(const AnimatorController::Way& way, const Playing& playing, double since) const {
    const AnimatorTransition& data = *way.data;
    for (size_t i = 0; i < way.parameters.size(); ++i)
        if (way.parameters[i] < 0 || !Holds(data.conditions[i], values_[size_t(way.parameters[i])])) return false;
    if (!data.hasExitTime || data.exitTime <= 0 || playing.state < 0) return true;
    if (data.exitTime >= 1) return playing.time >= data.exitTime;
    return std::floor(playing.time - data.exitTime) > std::floor(since - data.exitTime);
}

void Animator::UseTriggers(const AnimatorController::Way& way) {
    for (int parameter : way.parameters)
        if (parameters()[size_t(parameter)].type == ParameterType::Trigger) values_[size_t(parameter)] = 0;
}

// Returns the state in which a machine starts: the target of the first open entry transition, or else the initial
// state. Returns -1 for an empty machine.
int Animator::Arrive(int layer, int machine) {
    const AnimatorController::Layer& flat = Flat(layer);
    // transitions may lead in a circle
    for (size_t depth = 0; machine >= 0 && depth <= flat.machines.size(); ++depth) {
        const AnimatorController::Machine& at = flat.machines[size_t(machine)];
        auto way = std::find_if(at.entry.begin(), at.entry.end(), [&](const auto& each) {
            return (each.state >= 0 || each.machine >= 0) && IsOpen(each, {}, 0);
        });
        if (way != at.entry.end()) UseTriggers(*way);
        const int state = way != at.entry.end() ? way->state : at.firstState;
        if (state >= 0) return state;
        machine = way != at.entry.end() ? way->machine : at.firstMachine;
    }
    return -1;
}

const Animator::Playing& Animator::Present(int layer) const {
    const LayerRun& run = layers_[size_t(layer)];
    return run.next.state >= 0 ? run.next : run.current;
}

// Takes the layer's first transition whose conditions are met, if there is one. During a blend, only transitions from
// any state are taken, so that a creature that is hit reacts at once.
void Animator::ChooseWay(int layer) {
    const AnimatorController::Layer& flat = Flat(layer);
    const AnimatorController::State& state = flat.states[size_t(Present(layer).state)];
    for (int machine = state.machine; machine >= 0; machine = flat.machines[size_t(machine)].parent)
        if (TakeWay(layer, flat.machines[size_t(machine)].any, true)) return;
    if (IsInTransition(layer) || TakeWay(layer, state.ways, false)) return;
    Playing& current = layers_[size_t(layer)].current;
    current.asked = current.time;
}

// Returns whether a transition from any state may restart the state that is already playing. During a blend, only a
// transition with a trigger may: one that merely stays open must not restart its own blend in each frame.
bool Animator::MayReenter(int layer, const AnimatorController::Way& way) const {
    return way.data->canReenter &&
           (!IsInTransition(layer) || std::any_of(way.parameters.begin(), way.parameters.end(), [&](int each) {
               return parameters()[size_t(each)].type == ParameterType::Trigger;
           }));
}

bool Animator::TakeWay(int layer, const std::vector<AnimatorController::Way>& ways, bool fromAny) {
    const AnimatorController::Layer& flat = Flat(layer);
    const Playing playing = Present(layer);
    for (const AnimatorController::Way& way : ways) {
        if (!IsOpen(way, playing, fromAny ? playing.last : playing.asked)) continue;
        const int parent = flat.machines[size_t(flat.states[size_t(playing.state)].machine)].parent;
        // A transition that leaves the machine leads to the start of its parent.
        const int machine = way.machine >= 0 ? way.machine : std::max(parent, 0);
        auto before = way.state < 0 ? values_ : decltype(values_)();
        const int target = way.state >= 0 ? way.state : Arrive(layer, machine);
        if (target < 0 || (fromAny && target == playing.state && !MayReenter(layer, way))) {
            // the transition isn't taken, so it must not use up triggers
            if (way.state < 0) values_ = std::move(before);
            continue;
        }
        UseTriggers(way);
        Enter(layer, target, way.data->duration, way.data->offset);
        return true;
    }
    return false;
}

}  // namespace engine
