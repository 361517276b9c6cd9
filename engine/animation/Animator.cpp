#include "engine/animation/Animator.h"

#include <zlib.h>

#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"
#include "engine/jobs/ParallelFor.h"

namespace engine {
namespace {

std::vector<Ref<Animator>>& animators() {
    static auto* animators = new std::vector<Ref<Animator>>;
    return *animators;
}

}  // namespace

int Animator::StringToHash(std::string_view name) {
    int hash = int(crc32(0, reinterpret_cast<const Bytef*>(name.data()), uInt(name.size())));
    return hash == 0 || hash == -1 ? 1 : hash;
}

void Animator::Install(World& world) {
    Register<AnimationClip>("engine.AnimationClip");
    Register<StateMachineBehaviour>("engine.StateMachineBehaviour");
    Register<AnimatorController>("engine.AnimatorController");
    Register<AnimatorOverrideController>("engine.AnimatorOverrideController");
    Register<Animator>("engine.Animator");
    animators().clear();
    world.OnPhase(Phase::Animators, "animators", [] {
        std::vector<Ref<Animator>> all = animators();
        std::vector<Animator*> sampled;
        for (const Ref<Animator>& each : all) {
            if (!each->ready()) continue;
            each->MoveOn(Time::delta());
            sampled.push_back(each.get());
        }
        ParallelFor(sampled.size(), 8, [&](size_t begin, size_t end) {
            for (size_t i = begin; i < end; ++i) sampled[i]->SamplePose();
        });
        for (Animator* each : sampled) each->WritePose();
        // Only now, since hooks may end any of them.
        for (const Ref<Animator>& each : all)
            if (each) each->RunHooks();
    });
}

// ---- life

void Animator::OnEnable() { animators().push_back(this); }

void Animator::OnDisable() {
    std::erase(animators(), Ref<Animator>(this));
    if (sceneObject().activeInHierarchy()) return;  // only the component is off: the pose freezes
    DisableBehaviours();
    begun_ = false;
}

void Animator::OnDestroy() { DisableBehaviours(); }

void Animator::DisableBehaviours() {
    ++life_;
    hooks_.clear();
    auto behaviours = std::exchange(behaviours_, {});
    for (auto& [original, copy] : behaviours) {
        try {
            copy->OnDisable(*this);
        } catch (const std::exception& e) {
            LogException(e, Describe());
        }
    }
}

void Animator::SetController(Strong<RuntimeAnimatorController> controller) {
    if (controller == controller_) return;
    std::unordered_map<int, float> kept;
    if (begun_)
        for (size_t i = 0; i < values_.size(); ++i) kept[StringToHash(parameters()[i].name)] = values_[i];
    DisableBehaviours();
    controller_ = std::move(controller);
    begun_ = false;
    if (!ready()) return;
    Begin();
    for (size_t i = 0; i < values_.size(); ++i)
        if (auto old = kept.find(StringToHash(parameters()[i].name)); old != kept.end()) values_[i] = old->second;
}

void Animator::Rebind() {
    begun_ = false;
    if (ready()) Begin();
}

const std::vector<AnimatorParameter>& Animator::parameters() const {
    static const std::vector<AnimatorParameter> none;
    return ready() ? controller_->base()->parameters : none;
}

const AnimatorController::Layer& Animator::Flat(int layer) const { return controller_->base()->Flat()[size_t(layer)]; }

void Animator::Begin() {
    begun_ = true;
    values_.clear();
    for (const AnimatorParameter& parameter : parameters()) values_.push_back(parameter.initial);
    layers_.assign(controller_->base()->Flat().size(), {});
    for (size_t i = 0; i < layers_.size(); ++i) layers_[i].weight = i == 0 ? 1 : controller_->base()->layers[i].weight;
    Bind();
}

// The bones that any clip moves, and where they rest.
void Animator::Bind() {
    for (Bone& bone : bones_)
        if (bone.transform) {  // a second look must not take a pose for the rest
            bone.transform->SetLocalPosition(bone.rest.position);
            bone.transform->SetLocalRotation(bone.rest.rotation);
            bone.transform->SetLocalScale(bone.rest.scale);
        }
    bones_.clear();
    bindings_.clear();
    masks_.assign(layers_.size(), {});
    for (AnimationClip* clip : controller_->clips()) BindingOf(*clip);
}

const Animator::Binding& Animator::BindingOf(AnimationClip& clip) {
    auto [place, isNew] = bindings_.try_emplace(&clip);
    Binding& binding = place->second;
    if (!isNew) return binding;
    for (const BoneMotion& motion : clip.bones) {
        Transform* bone = motion.path.empty() ? &transform() : transform().Find(motion.path);
        int index = -1;
        if (bone) {
            auto known = std::find_if(bones_.begin(), bones_.end(), [&](const Bone& each) { return each.transform.get() == bone; });
            index = int(known - bones_.begin());
            if (known == bones_.end()) {
                bones_.push_back({bone, {bone->localPosition(), bone->localScale(), bone->localRotation()}});
                for (size_t layer = 0; layer < masks_.size(); ++layer) {
                    const std::vector<std::string>& paths = controller_->base()->layers[layer].mask;
                    masks_[layer].push_back(paths.empty() || std::any_of(paths.begin(), paths.end(), [&](const std::string& path) {
                        return motion.path == path || motion.path.starts_with(path + "/");
                    }));
                }
            }
        }
        binding.bones.push_back(index);
    }
    for (const FieldMotion& motion : clip.fields) binding.fields.push_back(FindField(motion));
    return binding;
}

Animator::FieldTarget Animator::FindField(const FieldMotion& motion) {
    FieldTarget target;
    Transform* at = motion.path.empty() ? &transform() : transform().Find(motion.path);
    if (!at) return target;
    target.object = &at->sceneObject();
    if (motion.component.empty()) {
        target.write = [object = target.object](float value) { object->SetActive(value > 0.5f); };
        return target;
    }
    if (motion.component == "Animator" && at == &transform()) {
        target.component = this;
        target.write = [this, hash = StringToHash(motion.field)](float value) { SetFloat(hash, value); };
        return target;
    }
    const Type* type = Type::Find(motion.component);
    for (const auto& component : at->sceneObject().components())
        if (type && component->type().Is(*type)) target.component = component.get();
    if (!target.component) return target;
    // "color.r": the field, then what is in it.
    size_t dot = motion.field.find('.');
    const Type& owner = target.component->type();
    const Field* field = owner.FindField(std::string_view(motion.field).substr(0, dot));
    const Field* inner = field && dot != std::string::npos ? field->type->FindField(std::string_view(motion.field).substr(dot + 1)) : nullptr;
    if (!field || (dot != std::string::npos && !inner)) {
        LogWarning("a clip moves \"{}\" of {}, which has no such field", motion.field, target.component->Describe());
        target.component = nullptr;
        return target;
    }
    void* object = dynamic_cast<void*>(target.component.get());
    target.write = [=](float value) {
        if (inner)
            inner->Set(field->At(object), value);
        else if (field->type->kind == Type::Kind::Bool)
            field->Set(object, value > 0.5f);
        else
            field->Set(object, value);
    };
    return target;
}

// ---- parameters

void Animator::SetFloat(int hash, float value) {
    if (!ready()) return;
    if (!begun_) Begin();
    if (int index = controller_->base()->FindParameter(hash); index >= 0) values_[size_t(index)] = value;
}

void Animator::SetInteger(int hash, int value) { SetFloat(hash, float(value)); }
void Animator::SetBool(int hash, bool value) { SetFloat(hash, value); }

float Animator::GetFloat(int hash) const {
    int index = ready() ? controller_->base()->FindParameter(hash) : -1;
    if (index < 0) return 0;
    return begun_ ? values_[size_t(index)] : parameters()[size_t(index)].initial;
}

bool Animator::HasParameter(int hash) const { return ready() && controller_->base()->FindParameter(hash) >= 0; }

// ---- states

void Animator::Play(int stateHash, int layer, float normalizedTime) { CrossFade(stateHash, 0, layer, normalizedTime); }

void Animator::CrossFade(int stateHash, float seconds, int layer, float normalizedTime) {
    if (!ready()) return;
    if (!begun_) Begin();
    for (int i = std::max(layer, 0); i < (layer < 0 ? layerCount() : std::min(layer + 1, layerCount())); ++i) {
        int state = Flat(i).Find(stateHash);
        if (state < 0) continue;
        Enter(i, state, seconds, normalizedTime);
        return;
    }
}

bool Animator::HasState(int layer, int stateHash) const { return ready() && layer >= 0 && layer < int(controller_->base()->Flat().size()) && Flat(layer).Find(stateHash) >= 0; }

float Animator::GetLayerWeight(int layer) const { return layer >= 0 && layer < layerCount() ? layers_[size_t(layer)].weight : 0; }
void Animator::SetLayerWeight(int layer, float weight) {
    if (layer >= 0 && layer < layerCount()) layers_[size_t(layer)].weight = weight;
}

AnimatorStateInfo Animator::GetCurrentState(int layer) const {
    return ready() && layer >= 0 && layer < layerCount() ? InfoOf(layer, layers_[size_t(layer)].current) : AnimatorStateInfo();
}
AnimatorStateInfo Animator::GetNextState(int layer) const {
    return ready() && layer >= 0 && layer < layerCount() ? InfoOf(layer, layers_[size_t(layer)].next) : AnimatorStateInfo();
}
bool Animator::IsInTransition(int layer) const { return layer >= 0 && layer < layerCount() && layers_[size_t(layer)].next.state >= 0; }

AnimatorStateInfo Animator::InfoOf(int layer, const Playing& playing) const {
    if (playing.state < 0) return {};
    const AnimatorController::State& state = Flat(layer).states[size_t(playing.state)];
    bool loop = false;
    ForEachClip(*state.data, [&](AnimationClip& clip, float) { loop |= clip.loop; });
    return {state.shortHash, state.pathHash, state.tagHash, float(playing.time), LengthOf(*state.data), SpeedOf(*state.data), loop};
}

void Animator::ForEachClip(const AnimatorState& state, const std::function<void(AnimationClip&, float)>& visit) const {
    auto use = [&](const Strong<AnimationClip>& original, float weight) {
        if (AnimationClip* clip = original ? controller_->ClipFor(original.get()) : nullptr; clip && weight > 0) visit(*clip, weight);
    };
    if (state.blend.empty()) return use(state.clip, 1);
    const float value = GetFloat(StringToHash(state.blendParameter));
    size_t next = 0;
    while (next < state.blend.size() && state.blend[next].threshold <= value) ++next;
    if (next == 0) return use(state.blend.front().clip, 1);
    if (next == state.blend.size()) return use(state.blend.back().clip, 1);
    float share = InverseLerp(state.blend[next - 1].threshold, state.blend[next].threshold, value);
    use(state.blend[next - 1].clip, 1 - share);
    use(state.blend[next].clip, share);
}

float Animator::LengthOf(const AnimatorState& state) const {
    float length = 0;
    ForEachClip(state, [&](AnimationClip& clip, float weight) { length += clip.length * weight; });
    return length > 0 ? length : 1;  // a state without a clip lasts a second
}

float Animator::SpeedOf(const AnimatorState& state) const {
    return state.speed * (state.speedParameter.empty() ? 1 : GetFloat(StringToHash(state.speedParameter)));
}

void Animator::Enter(int layer, int state, float blendSeconds, float offset) {
    LayerRun& run = layers_[size_t(layer)];
    if (run.next.state >= 0) {  // a blend is cut short: what was coming is there
        NoteExit(layer, run.current, run.next.state);
        run.current = run.next;
    }
    run.next = {};
    Playing entering{state, offset, offset, false};
    if (blendSeconds > 0 && run.current.state >= 0) {
        run.next = entering;
        run.blend = 0;
        run.blendTime = blendSeconds;
        run.next.entered = true;
        NoteState(layer, run.next, &StateMachineBehaviour::OnStateEnter);
        return;
    }
    if (run.current.state >= 0) NoteExit(layer, run.current, state);
    run.current = entering;
    run.current.entered = true;
    NoteState(layer, run.current, &StateMachineBehaviour::OnStateEnter);
}

// ---- evaluation

void Animator::Advance(float seconds) {
    if (!ready()) return;
    MoveOn(seconds);
    SamplePose();
    WritePose();
    RunHooks();
}

void Animator::MoveOn(float seconds) {
    if (!begun_) Begin();
    seconds *= speed;
    samples_.clear();
    for (int i = 0; i < layerCount(); ++i) RunLayer(i, seconds);
    if (mixed_ && mixWeight_ > 0) {
        double last = mixTime_;
        mixTime_ += double(seconds) * mixSpeed_ / std::max(mixed_->length, 1e-3f);
        NoteEvents(*mixed_, last, mixTime_);
        float at = mixed_->loop ? Repeat(float(mixTime_), 1) : Clamp01(float(mixTime_));
        samples_.push_back({mixed_.get(), &BindingOf(*mixed_), at * mixed_->length, mixWeight_, layerCount()});
    }
}

void Animator::RunLayer(int layer, float seconds) {
    const AnimatorController::Layer& flat = Flat(layer);
    if (flat.states.empty()) return;
    LayerRun& run = layers_[size_t(layer)];
    if (run.current.state < 0) {
        if (!TakeWay(layer, flat.machines[0].entry, false) && flat.machines[0].first >= 0) Enter(layer, flat.machines[0].first, 0, 0);
        if (run.current.state < 0) return;
    }
    AdvancePlaying(run.current, layer, seconds);
    if (run.next.state >= 0) {
        AdvancePlaying(run.next, layer, seconds);
        run.blend += seconds;
        if (run.blend >= run.blendTime) {
            NoteExit(layer, run.current, run.next.state);
            run.current = std::exchange(run.next, {});
        }
    }
    if (run.next.state < 0) {
        bool left = false;
        for (int machine = flat.states[size_t(run.current.state)].machine; machine >= 0 && !left; machine = flat.machines[size_t(machine)].parent)
            left = TakeWay(layer, flat.machines[size_t(machine)].any, true);
        if (!left) TakeWay(layer, flat.states[size_t(run.current.state)].ways, false);
    }
    float share = run.next.state >= 0 ? Clamp01(run.blend / run.blendTime) : 0;
    AddSamples(layer, run.current, (1 - share) * run.weight);
    if (run.next.state >= 0) AddSamples(layer, run.next, share * run.weight);
}

void Animator::AdvancePlaying(Playing& playing, int layer, float seconds) {
    const AnimatorState& state = *Flat(layer).states[size_t(playing.state)].data;
    playing.last = playing.time;
    playing.time += double(seconds) * SpeedOf(state) / LengthOf(state);
    ForEachClip(state, [&](AnimationClip& clip, float) { NoteEvents(clip, playing.last, playing.time); });
    NoteState(layer, playing, &StateMachineBehaviour::OnStateUpdate);
}

static bool Holds(const AnimatorCondition& condition, float value) {
    switch (condition.mode) {
        case ConditionMode::If: return value != 0;
        case ConditionMode::IfNot: return value == 0;
        case ConditionMode::Greater: return value > condition.threshold;
        case ConditionMode::Less: return value < condition.threshold;
        case ConditionMode::Equals: return value == condition.threshold;
        case ConditionMode::NotEqual: return value != condition.threshold;
    }
    return false;
}

bool Animator::TakeWay(int layer, const std::vector<AnimatorController::Way>& ways, bool fromAny) {
    const AnimatorController::Layer& flat = Flat(layer);
    LayerRun& run = layers_[size_t(layer)];
    for (const AnimatorController::Way& way : ways) {
        const AnimatorTransition& data = *way.data;
        if (way.target == -2 || (fromAny && way.target == run.current.state && !data.canReenter)) continue;
        bool open = true;
        for (size_t i = 0; i < way.parameters.size() && open; ++i)
            open = way.parameters[i] >= 0 && Holds(data.conditions[i], values_[size_t(way.parameters[i])]);
        if (open && data.hasExitTime && run.current.state >= 0) {
            // An exit time below 1 comes round with every loop.
            double passed = data.exitTime < 1 ? std::floor(run.current.last - data.exitTime) : -1;
            open = data.exitTime < 1 ? std::floor(run.current.time - data.exitTime) > passed : run.current.time >= data.exitTime;
        }
        if (!open) continue;
        int target = way.target;
        if (target == -1) {  // out of the machine, to where its parent begins
            int parent = run.current.state < 0 ? -1 : flat.machines[size_t(flat.states[size_t(run.current.state)].machine)].parent;
            target = flat.machines[size_t(std::max(parent, 0))].first;
        }
        if (target < 0) continue;
        for (size_t i = 0; i < way.parameters.size(); ++i)
            if (parameters()[size_t(way.parameters[i])].type == ParameterType::Trigger) values_[size_t(way.parameters[i])] = 0;
        Enter(layer, target, data.duration, data.offset);
        return true;
    }
    return false;
}

// ---- what is told to others, after the evaluation

StateMachineBehaviour* Animator::BehaviourFor(const std::shared_ptr<StateMachineBehaviour>& original) {
    std::shared_ptr<StateMachineBehaviour>& copy = behaviours_[original.get()];
    if (!copy) {
        const Type& type = Type::Of(*original);
        void* made = type.make();
        type.Copy(made, dynamic_cast<const void*>(original.get()));
        auto* object = reinterpret_cast<StateMachineBehaviour*>(static_cast<char*>(made) + type.OffsetOf(TypeOf<StateMachineBehaviour>()));
        copy.reset(object);
    }
    return copy.get();
}

void Animator::NoteState(int layer, const Playing& playing, void (StateMachineBehaviour::*call)(Animator&, const AnimatorStateInfo&, int)) {
    const AnimatorController::State& state = Flat(layer).states[size_t(playing.state)];
    const auto& machineBehaviours = Flat(layer).machines[size_t(state.machine)].data->behaviours;
    if (state.data->behaviours.empty() && machineBehaviours.empty()) return;
    AnimatorStateInfo info = InfoOf(layer, playing);
    for (const auto* list : {&state.data->behaviours, &machineBehaviours})
        for (const auto& original : *list)
            if (original) hooks_.push_back([=, this, behaviour = BehaviourFor(original)] { (behaviour->*call)(*this, info, layer); });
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
    for (int at = flat.states[size_t(playing.state)].machine; at > 0 && !holds(at); at = flat.machines[size_t(at)].parent)
        for (const auto& original : flat.machines[size_t(at)].data->behaviours)
            if (original)
                hooks_.push_back([this, hash = flat.machines[size_t(at)].pathHash, behaviour = BehaviourFor(original)] {
                    behaviour->OnStateMachineExit(*this, hash);
                });
}

// Each event between two moments comes once, also when a long frame jumps over several rounds.
void Animator::NoteEvents(AnimationClip& clip, double from, double to) {
    if (clip.events.empty() || to <= from) return;
    for (const AnimationEvent& event : clip.events) {
        double at = clip.length > 0 ? event.time / clip.length : 0;
        bool first = from == 0 && at == 0;
        bool passed = clip.loop ? std::floor(to - at) > std::floor(from - at) : at > from && at <= to;
        if (!passed && !first) continue;
        hooks_.push_back([this, event, keep = Strong<AnimationClip>(&clip)] {
            const int life = life_;
            std::vector<Ref<Component>> receivers;
            for (const auto& component : sceneObject().components()) receivers.push_back(component.get());
            for (const Ref<Component>& receiver : receivers) {
                if (!receiver || life != life_) continue;
                Variant argument = event.asset ? Variant(event.asset.get()) : event.argument;
                Variant::List arguments;
                if (receiver->type().FindOperation(event.function, size_t(1))) arguments.push_back(argument);
                Call(*receiver, event.function, arguments);
            }
        });
    }
}

void Animator::RunHooks() {
    std::vector<Hook> hooks = std::exchange(hooks_, {});
    const int life = life_;
    Ref<Animator> self = this;
    for (Hook& hook : hooks) {
        if (!self || life != life_) return;  // switched off, swapped or gone: the rest no longer counts
        try {
            hook();
        } catch (const std::exception& e) {
            LogException(e, Describe());
        }
    }
}

// ---- poses

void Animator::AddSamples(int layer, const Playing& playing, float weight) {
    if (weight <= 0) return;
    ForEachClip(*Flat(layer).states[size_t(playing.state)].data, [&](AnimationClip& clip, float share) {
        float at = clip.loop ? Repeat(float(playing.time), 1) : Clamp01(float(playing.time));
        samples_.push_back({&clip, &BindingOf(clip), at * clip.length, weight * share, layer});
    });
}

void Animator::Mix(Strong<AnimationClip> clip, float weight, float speed) {
    if (clip != mixed_) mixTime_ = 0;
    mixed_ = std::move(clip);
    mixWeight_ = weight;
    mixSpeed_ = speed;
}

// Reads clips and writes this animator's own buffers: safe beside others.
void Animator::SamplePose() {
    pose_.resize(bones_.size());
    for (size_t i = 0; i < bones_.size(); ++i) pose_[i] = bones_[i].rest;
    // Samples of one layer are blended with each other, then laid over the layers below.
    for (size_t begin = 0; begin < samples_.size();) {
        size_t end = begin;
        while (end < samples_.size() && samples_[end].layer == samples_[begin].layer) ++end;
        poseWeights_.assign(bones_.size(), 0);
        const int layer = samples_[begin].layer;
        const std::vector<bool>* mask = layer < int(masks_.size()) ? &masks_[size_t(layer)] : nullptr;
        float total = 0;
        for (size_t s = begin; s < end; ++s) total += samples_[s].weight;
        std::vector<BonePose> below;
        if (total < 0.999f || layer > 0) below = pose_;
        for (size_t s = begin; s < end; ++s) {
            const Sample& sample = samples_[s];
            for (size_t i = 0; i < sample.binding->bones.size(); ++i) {
                int index = sample.binding->bones[i];
                if (index < 0 || (mask && !(*mask)[size_t(index)])) continue;
                const BoneMotion& motion = sample.clip->bones[i];
                const Bone& bone = bones_[size_t(index)];
                BonePose target = layer > 0 ? below[size_t(index)] : bone.rest;
                if (!motion.position.empty()) target.position = motion.position.Sample(sample.time);
                if (!motion.rotation.empty()) target.rotation = motion.rotation.Sample(sample.time);
                if (!motion.scale.empty()) target.scale = motion.scale.Sample(sample.time);
                BonePose& pose = pose_[size_t(index)];
                float& weight = poseWeights_[size_t(index)];
                weight += sample.weight;
                float share = sample.weight / weight;  // a running mean of what came so far
                pose.position = Lerp(pose.position, target.position, share);
                pose.rotation = Lerp(pose.rotation, target.rotation, share);
                pose.scale = Lerp(pose.scale, target.scale, share);
            }
        }
        for (size_t i = 0; i < bones_.size(); ++i) {
            if (below.empty() || poseWeights_[i] <= 0 || poseWeights_[i] >= 0.999f) continue;
            pose_[i].position = Lerp(below[i].position, pose_[i].position, poseWeights_[i]);
            pose_[i].rotation = Lerp(below[i].rotation, pose_[i].rotation, poseWeights_[i]);
            pose_[i].scale = Lerp(below[i].scale, pose_[i].scale, poseWeights_[i]);
        }
        begin = end;
    }
}

void Animator::WritePose() {
    for (size_t i = 0; i < bones_.size(); ++i) {
        Transform* bone = bones_[i].transform.get();
        if (!bone) continue;
        bone->SetLocalPosition(pose_[i].position);
        bone->SetLocalRotation(pose_[i].rotation);
        bone->SetLocalScale(pose_[i].scale);
    }
    for (const Sample& sample : samples_) {
        if (sample.weight < 0.5f) continue;  // fields don't blend: the stronger clip writes them
        for (size_t i = 0; i < sample.binding->fields.size(); ++i) {
            const FieldTarget& target = sample.binding->fields[i];
            if (target.write && target.object && (sample.clip->fields[i].component.empty() || target.component))
                target.write(sample.clip->fields[i].curve.Evaluate(sample.time));
        }
    }
}

}  // namespace engine
