#include "engine/animation/AnimatorController.h"

#include "engine/animation/Animator.h"
#include "engine/core/Log.h"

namespace engine {
namespace {

using Layer = AnimatorController::Layer;
using Machine = AnimatorController::Machine;
using Way = AnimatorController::Way;

// Flattens the nested machines of one layer, then finds where each transition leads.
struct Flattener {
    const AnimatorController& controller;
    Layer layer;
    std::vector<std::string> machinePaths;
    std::unordered_map<std::string, int> states, machines;  // indices in `layer`, by path

    void Add(const AnimatorStateMachine& machine, const std::string& path, int parent) {
        int index = int(layer.machines.size());
        layer.machines.push_back({&machine, parent, Animator::StringToHash(path), -1, -1, {}, {}});
        machinePaths.push_back(path);
        machines[path] = index;
        for (const AnimatorState& state : machine.states) {
            std::string statePath = path + "." + state.name;
            states[statePath] = int(layer.states.size());
            layer.states.push_back({&state,
                                    index,
                                    Animator::StringToHash(state.name),
                                    Animator::StringToHash(statePath),
                                    Animator::StringToHash(state.tag),
                                    {}});
        }
        for (const AnimatorStateMachine& inner : machine.machines) Add(inner, path + "." + inner.name, index);
    }

    void FindFirst(int index) {
        Machine& machine = layer.machines[size_t(index)];
        const std::string path = machinePaths[size_t(index)] + ".";
        if (auto found = states.find(path + machine.data->initial); found != states.end())
            machine.firstState = found->second;
        else if (auto inner = machines.find(path + machine.data->initial); inner != machines.end())
            machine.firstMachine = inner->second;
        else if (!machine.data->states.empty())
            machine.firstState = states.at(path + machine.data->states[0].name);
        else if (!machine.data->machines.empty())
            machine.firstMachine = machines.at(path + machine.data->machines[0].name);
    }

    // Finds the state or machine that `to` names. Returns false if it doesn't exist.
    bool Resolve(const std::string& to, int machine, Way& way) const {
        if (to.empty()) return true;
        for (const std::string& path : {machinePaths[size_t(machine)] + "." + to, machinePaths[0] + "." + to, to}) {
            if (auto found = states.find(path); found != states.end()) {
                way.state = found->second;
                return true;
            }
            if (auto found = machines.find(path); found != machines.end()) {
                way.machine = found->second;
                return true;
            }
        }
        LogWarning("animator \"{}\": a transition leads to the state \"{}\", which doesn't exist", controller.name(),
                   to);
        return false;
    }

    std::vector<Way> Resolve(const std::vector<AnimatorTransition>& transitions, int machine) const {
        std::vector<Way> ways;
        for (const AnimatorTransition& transition : transitions) {
            Way way{&transition, -1, -1, {}};
            if (!Resolve(transition.to, machine, way)) continue;
            for (const AnimatorCondition& condition : transition.conditions)
                way.parameters.push_back(controller.FindParameter(Animator::StringToHash(condition.parameter)));
            ways.push_back(std::move(way));
        }
        return ways;
    }
};

}  // namespace

bool AnimatorStateInfo::IsName(std::string_view name) const {
    int hash = Animator::StringToHash(name);
    return hash == shortNameHash || hash == fullPathHash;
}

bool AnimatorStateInfo::IsTag(std::string_view tag) const {
    return Animator::StringToHash(tag) == tagHash;
}

int AnimatorController::Layer::Find(int hash) const {
    for (size_t i = 0; i < states.size(); ++i)
        if (states[i].shortHash == hash || states[i].pathHash == hash) return int(i);
    return -1;
}

int AnimatorController::FindParameter(int hash) const {
    if (parameterIndex_.empty())
        for (size_t i = 0; i < parameters_.size(); ++i)
            parameterIndex_.emplace(Animator::StringToHash(parameters_[i].name), int(i));
    auto found = parameterIndex_.find(hash);
    return found == parameterIndex_.end() ? -1 : found->second;
}

const std::vector<AnimatorController::Layer>& AnimatorController::Flat() {
    if (!flat_.empty()) return flat_;
    for (const AnimatorLayer& data : layers_) {
        Flattener flattener{*this, {}, {}, {}, {}};
        flattener.Add(data.machine, data.name, -1);
        Layer& layer = flattener.layer;
        for (size_t i = 0; i < layer.machines.size(); ++i) {
            Machine& machine = layer.machines[i];
            flattener.FindFirst(int(i));
            machine.entry = flattener.Resolve(machine.data->entry, int(i));
            machine.any = flattener.Resolve(machine.data->any, int(i));
        }
        for (State& state : layer.states) state.ways = flattener.Resolve(state.data->transitions, state.machine);
        flat_.push_back(std::move(layer));
    }
    return flat_;
}

std::vector<AnimationClip*> RuntimeAnimatorController::clips() {
    std::vector<AnimationClip*> all;
    auto add = [&](const Strong<AnimationClip>& original) {
        AnimationClip* clip = original ? ClipFor(original.get()) : nullptr;
        if (clip && std::find(all.begin(), all.end(), clip) == all.end()) all.push_back(clip);
    };
    if (!base()) return all;
    for (const AnimatorController::Layer& layer : base()->Flat())
        for (const AnimatorController::State& state : layer.states) {
            add(state.data->clip);
            for (const BlendChild& child : state.data->blend) add(child.clip);
        }
    return all;
}

std::vector<AnimatorOverrideController::Pair> AnimatorOverrideController::pairs() const {
    std::vector<Pair> all;
    if (!controller) return all;
    for (AnimationClip* clip : controller->clips()) {
        AnimationClip* instead = ClipFor(clip);
        all.push_back({clip, instead == clip ? nullptr : instead});
    }
    return all;
}

Strong<AnimatorOverrideController> AnimatorOverrideController::Copy() const {
    Strong<AnimatorOverrideController> copy = MakeAsset<AnimatorOverrideController>();
    copy->SetName(name());
    copy->controller = controller;
    copy->overrides = overrides;
    return copy;
}

AnimationClip* AnimatorOverrideController::ClipFor(AnimationClip* original) const {
    for (const Pair& pair : overrides)
        if (pair.original.get() == original && pair.replacement) return pair.replacement.get();
    return original;
}

}  // namespace engine
