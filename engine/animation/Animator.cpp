#include "engine/animation/Animator.h"

#include <zlib.h>

#include "engine/animation/Animation.h"
#include "engine/animation/AnimationTypes.h"
#include "engine/animation/ClipEvents.h"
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

template <class Visit>
void Animator::ForEachClip(const AnimatorState& state, Visit visit) const {
    auto use = [&](const BlendChild& child, float weight) {
        if (AnimationClip* clip = child.clip ? controller_->ClipFor(child.clip.get()) : nullptr; clip && weight > 0)
            visit(*clip, weight, child.speed);
    };
    if (state.blend.empty()) {
        if (AnimationClip* clip = state.clip ? controller_->ClipFor(state.clip.get()) : nullptr)
            visit(*clip, 1.0f, 1.0f);
        return;
    }
    const float value = GetFloat(StringToHash(state.blendParameter));
    // The children whose thresholds are the nearest ones below and above the value. The list needn't be sorted.
    const BlendChild *below = nullptr, *above = nullptr;
    for (const BlendChild& each : state.blend)
        if (each.threshold <= value)
            below = below && below->threshold > each.threshold ? below : &each;
        else
            above = above && above->threshold <= each.threshold ? above : &each;
    if (!below || !above) return use(below ? *below : *above, 1);
    const float share = InverseLerp(below->threshold, above->threshold, value);
    use(*below, 1 - share);
    use(*above, share);
}

int Animator::StringToHash(std::string_view name) {
    int hash = int(crc32(0, reinterpret_cast<const Bytef*>(name.data()), uInt(name.size())));
    return hash == 0 || hash == -1 ? 1 : hash;
}

// Runs the step for each animator that is still alive and enabled. An error of one animator is logged, and the others
// still run.
template <class Step>
static void ForEachAlive(const std::vector<Ref<Animator>>& animators, Step step) {
    for (const Ref<Animator>& each : animators) {
        if (!each || !each->activeAndEnabled()) continue;  // a previous animator has destroyed or disabled it
        try {
            step(*each);
        } catch (const std::exception& e) {
            LogException(e, each ? each->Describe() : "an animator");
        }
    }
}

void Animator::Install(World& world) {
    RegisterAnimationTypes();
    animators().clear();
    world.OnPhase(Phase::Animators, "animators", EvaluateAll);
    // Many objects appear after their animators' turn. Without this, they would be drawn once in their rest pose.
    world.OnPhase(Phase::LateUpdate, "new animators", [] {
        ForEachAlive(std::vector(animators()), [](Animator& each) { each.PoseIfNew(); });
        Animation::Advance(0, true);
    });
}

void Animator::EvaluateAll() {
    std::vector<Ref<Animator>> moving;
    std::vector<ClipPose*> poses;
    ForEachAlive(std::vector(animators()), [&](Animator& each) {
        if (!each.ready()) return;
        each.MoveOn(Time::delta());
        moving.push_back(&each);
        poses.push_back(&each.pose_);
    });
    ParallelFor(poses.size(), 16, [&](size_t begin, size_t end) {
        for (size_t i = begin; i < end; ++i) poses[i]->Sample();
    });
    ForEachAlive(moving, [](Animator& each) { each.pose_.Write(); });
    // Hooks run after all animators are done, since they may destroy any of them.
    ForEachAlive(moving, [](Animator& each) { each.RunHooks(); });
    Animation::Advance(Time::delta());
}

// ---- enabling, disabling and controllers

void Animator::OnEnable() {
    animators().push_back(this);
}

void Animator::OnDisable() {
    std::erase(animators(), Ref<Animator>(this));
    posed_ = false;
    if (sceneObject().activeInHierarchy()) return;  // only the component is disabled: the pose freezes
    DisableBehaviours();
    begun_ = false;
}

void Animator::OnDestroy() {
    DisableBehaviours();
    Mix(nullptr, 0);
}

void Animator::SetController(Strong<RuntimeAnimatorController> controller) {
    if (controller == controller_) return;
    const std::unordered_map<int, double> kept = ValuesByName();
    DisableBehaviours();
    if (!alive()) return;  // one of the behaviours has destroyed this animator
    controller_ = std::move(controller);
    recording_ = nullptr;
    begun_ = false;
    if (!ready()) return;
    Begin();
    TakeValues(kept);
}

std::unordered_map<int, double> Animator::ValuesByName() const {
    std::unordered_map<int, double> values;
    for (size_t i = 0; begun_ && i < values_.size(); ++i) values[names_[i]] = values_[i];
    return values;
}
void Animator::TakeValues(const std::unordered_map<int, double>& values) {
    for (size_t i = 0; i < values_.size(); ++i)
        if (auto known = values.find(names_[i]); known != values.end()) values_[i] = known->second;
}

void Animator::Settle() {
    if (begun_ && version_ == controller_->base()->version()) return;
    const std::unordered_map<int, double> kept = ValuesByName();
    recording_ = nullptr;
    Begin();
    TakeValues(kept);
}

void Animator::Rebind() {
    begun_ = false;
    if (ready()) Begin();
}

const std::vector<AnimatorParameter>& Animator::parameters() const {
    static const std::vector<AnimatorParameter> none;
    return ready() ? controller_->base()->parameters() : none;
}

const AnimatorController::Layer& Animator::Flat(int layer) const {
    return controller_->base()->Flat()[size_t(layer)];
}

void Animator::Begin() {
    begun_ = true;
    posed_ = false;
    const int version = controller_->base()->version();
    if (std::exchange(version_, version) != version) recording_ = nullptr;
    values_.clear();
    names_.clear();
    for (const AnimatorParameter& parameter : parameters()) {
        values_.push_back(parameter.initial);
        names_.push_back(StringToHash(parameter.name));
    }
    layers_.assign(controller_->base()->Flat().size(), {});
    for (size_t i = 0; i < layers_.size(); ++i)
        layers_[i].weight = i == 0 ? 1 : controller_->base()->layers()[i].weight;
    std::vector<ClipPose::Mask> masks;
    for (const AnimatorLayer& layer : controller_->base()->layers()) masks.push_back(layer.mask);
    pose_.Begin(transform(), std::move(masks));
    for (AnimationClip* clip : controller_->clips()) pose_.Prepare(*clip);
}

// ---- parameters

void Animator::Store(int hash, double value) {
    if (!ready()) return;
    Settle();
    const int index = controller_->base()->FindParameter(hash);
    if (index < 0) return;
    // A curve may give 2.9999998 for a whole number.
    const bool isWhole = parameters()[size_t(index)].type != ParameterType::Float;
    values_[size_t(index)] = isWhole ? std::round(value) : value;
}

double Animator::ValueOf(int hash) const {
    int index = ready() ? controller_->base()->FindParameter(hash) : -1;
    if (index < 0) return 0;
    return begun_ && size_t(index) < values_.size() ? values_[size_t(index)] : parameters()[size_t(index)].initial;
}

// ---- states

void Animator::Play(int stateHash, int layer, float normalizedTime) {
    CrossFade(stateHash, 0, layer, normalizedTime);
}

void Animator::CrossFade(int stateHash, float seconds, int layer, float normalizedTime) {
    if (!ready()) return;
    Settle();
    for (int i = std::max(layer, 0); i < (layer < 0 ? layerCount() : std::min(layer + 1, layerCount())); ++i) {
        int state = Flat(i).Find(stateHash);
        if (state < 0) continue;
        Enter(i, state, seconds, normalizedTime);
        return;
    }
}

AnimatorStateInfo Animator::GetCurrentState(int layer) const {
    return ready() && layer >= 0 && layer < layerCount() ? InfoOf(layer, layers_[size_t(layer)].current)
                                                         : AnimatorStateInfo();
}
AnimatorStateInfo Animator::GetNextState(int layer) const {
    return ready() && layer >= 0 && layer < layerCount() ? InfoOf(layer, layers_[size_t(layer)].next)
                                                         : AnimatorStateInfo();
}
bool Animator::IsInTransition(int layer) const {
    return layer >= 0 && layer < layerCount() && layers_[size_t(layer)].next.state >= 0;
}

AnimatorStateInfo Animator::InfoOf(int layer, const Playing& playing) const {
    // the controller may have changed since `playing` was recorded
    const std::vector<AnimatorController::Layer>& layers = controller_->base()->Flat();
    if (playing.state < 0 || size_t(layer) >= layers.size() ||
        size_t(playing.state) >= layers[size_t(layer)].states.size())
        return {};
    const AnimatorController::State& state = layers[size_t(layer)].states[size_t(playing.state)];
    bool loop = false;
    ForEachClip(*state.data, [&](AnimationClip& clip, float, float) { loop |= clip.loop; });
    return {state.shortHash,       state.pathHash,       state.tagHash, float(playing.time),
            LengthOf(*state.data), SpeedOf(*state.data), loop};
}

float Animator::LengthOf(const AnimatorState& state) const {
    float length = 0;
    ForEachClip(state, [&](AnimationClip& clip, float weight, float speed) {
        length += clip.length / std::max(std::fabs(speed), 1e-3f) * weight;
    });
    return length > 0 ? length : 1;  // a state without a clip lasts a second
}

float Animator::SpeedOf(const AnimatorState& state) const {
    return state.speed * (state.speedParameter.empty() ? 1 : GetFloat(StringToHash(state.speedParameter)));
}

void Animator::Enter(int layer, int state, float blendSeconds, float offset) {
    LayerRun& run = layers_[size_t(layer)];
    if (run.next.state >= 0) CutBlend(layer);
    Playing entering{state, offset, offset, offset, false};
    if (blendSeconds > 0 && run.current.state >= 0) {
        run.next = entering;
        run.blend = 0;
        run.blendTime = blendSeconds;
        run.next.entered = true;
        NoteState(layer, run.next, &StateMachineBehaviour::OnStateEnter);
        return;
    }
    if (run.current.state >= 0) NoteExit(layer, run.current, state);
    run.left.clear();
    run.current = entering;
    run.current.entered = true;
    NoteState(layer, run.current, &StateMachineBehaviour::OnStateEnter);
}

// Cuts a blend short: the state that was blending in becomes the current one. The states that were fading out freeze,
// and disappear during the next blend, so that no bone jumps.
void Animator::CutBlend(int layer) {
    LayerRun& run = layers_[size_t(layer)];
    const float share = Clamp01(run.blend / run.blendTime);
    float others = 0;
    for (Left& each : run.left) others += each.share *= 1 - share;
    std::vector<Left> left = std::move(run.left);
    left.push_back({run.current, 1 - share - others});
    std::erase_if(left, [](const Left& each) { return each.share < 0.001f; });
    FinishBlend(layer);
    run.left = std::move(left);
}

void Animator::FinishBlend(int layer) {
    LayerRun& run = layers_[size_t(layer)];
    NoteExit(layer, run.current, run.next.state);
    run.current = std::exchange(run.next, {});
    run.left.clear();
}

// ---- advancing the states

void Animator::Advance(float seconds) {
    if (!ready()) return;
    MoveOn(seconds);
    pose_.Sample();
    pose_.Write();
    RunHooks();
}

void Animator::PoseIfNew() {
    if (!enabled() || !ready() || (begun_ && posed_)) return;
    Settle();
    // Only the pose is kept. The states begin at the animators' turn, since the parameters may change before it.
    const auto [layers, values, hooks] = std::tuple(layers_, values_, hooks_);
    MoveOn(0);
    layers_ = layers;
    values_ = values;
    hooks_ = hooks;
    pose_.Sample();
    pose_.Write();
}

void Animator::MoveOn(float seconds) {
    Settle();
    posed_ = true;
    if (recorderMode() == RecorderMode::Playback) return ShowMoment();
    const float step = seconds * speed;
    for (int i = 0; i < layerCount(); ++i) {
        RunLayer(i, step);
        AddLayer(i);
    }
    if (mixed_ && mixWeight_ > 0) {
        const double last = mixTime_;
        mixTime_ += double(step) * mixSpeed_ / std::max(mixed_->length, 1e-3f);
        NoteEvents(*mixed_, last, mixTime_, false);
    }
    AddMixed();
    KeepMoment(seconds);
}

void Animator::RunLayer(int layer, float seconds) {
    const AnimatorController::Layer& flat = Flat(layer);
    if (flat.states.empty()) return;
    LayerRun& run = layers_[size_t(layer)];
    if (run.current.state < 0) {
        const int first = Arrive(layer, 0);
        if (first < 0) return;
        Enter(layer, first, 0, 0);
    }
    AdvancePlaying(run.current, layer, seconds);
    if (run.next.state >= 0) {
        AdvancePlaying(run.next, layer, seconds);
        run.blend += seconds;
        if (run.blend >= run.blendTime) FinishBlend(layer);
    }
    ChooseWay(layer);
}

void Animator::AdvancePlaying(Playing& playing, int layer, float seconds) {
    const AnimatorState& state = *Flat(layer).states[size_t(playing.state)].data;
    playing.last = playing.time;
    playing.time += double(seconds) * SpeedOf(state) / LengthOf(state);
    ForEachClip(state, [&](AnimationClip& clip, float, float) { NoteEvents(clip, playing.last, playing.time, true); });
    NoteState(layer, playing, &StateMachineBehaviour::OnStateUpdate);
}

// ---- adding the clips of the states to the pose

void Animator::AddLayer(int layer) {
    const LayerRun& run = layers_[size_t(layer)];
    if (run.current.state < 0) return;
    const float share = run.next.state >= 0 ? Clamp01(run.blend / run.blendTime) : 0;
    // weight of the current state: 1 minus the shares of the states that are still fading out after interrupted blends
    float own = 1;
    for (const Left& each : run.left) {
        own -= each.share;
        AddSamples(layer, each.playing, each.share * (1 - share) * run.weight);
    }
    AddSamples(layer, run.current, own * (1 - share) * run.weight);
    if (run.next.state >= 0) AddSamples(layer, run.next, share * run.weight);
}

void Animator::AddMixed() {
    if (!mixed_ || mixWeight_ <= 0) return;
    pose_.Add(*mixed_, mixed_->Moment(mixTime_), mixWeight_, layerCount());
}

void Animator::AddSamples(int layer, const Playing& playing, float weight) {
    if (weight <= 0) return;
    ForEachClip(*Flat(layer).states[size_t(playing.state)].data, [&](AnimationClip& clip, float share, float) {
        pose_.Add(clip, clip.Moment(playing.time), weight * share, layer);
    });
}

void Animator::Mix(Strong<AnimationClip> clip, float weight, float speed) {
    const bool goesOn = clip == mixed_ && weight > 0;
    const Strong<AnimationClip> before = std::exchange(mixed_, std::move(clip));
    mixWeight_ = weight;
    mixSpeed_ = speed;
    if (goesOn) return;
    mixTime_ = 0;
    if (before) SendClipEnd(sceneObject(), &mixed_);
}

}  // namespace engine
