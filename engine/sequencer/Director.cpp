/*
 * Runs cut-scenes over time: Play builds a CutSceneGraph, Advance steps the listed directors, and
 * Run evaluates one moment and then handles the end. Callbacks of the clips may call back into the
 * director at nearly any point. Flags therefore mark that a frame is being evaluated, a play is
 * ending or the director is being disabled, and requests made meanwhile are ignored or carried out
 * later. The graph asks the director for each track's bound object.
 */
#include "engine/sequencer/Director.h"

#include "engine/core/Lists.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"
#include "engine/sequencer/AnimationTrack.h"
#include "engine/sequencer/AudioTrack.h"
#include "engine/sequencer/ControlTrack.h"
#include "engine/sequencer/CutSceneGraph.h"
#include "engine/sequencer/SequencerTypes.h"

namespace engine {

Object* ObjectIn(const Variant& value) {
    if (auto* object = std::get_if<Ref<Object>>(&value.value())) return object->get();
    auto* shared = std::get_if<Variant::Shared>(&value.value());
    // The exact type test is what permits the static_cast. Values of other kinds give null.
    return shared && *shared->type == typeid(ObjectLife) ? static_cast<ObjectLife*>(shared->object.get())->object()
                                                         : nullptr;
}

static std::vector<Ref<Director>>& playingOnes() {
    static auto* all = new std::vector<Ref<Director>>;
    return *all;
}

void RegisterSequencerTypes() {
    Register<CutScene>("engine.CutScene");
    Register<CutSceneTrack>("engine.CutSceneTrack");
    Register<ClipAsset>("engine.ClipAsset");
    Register<AnimationTrack>("engine.AnimationTrack");
    Register<AnimationTrackClip>("engine.AnimationTrackClip");
    Register<AudioTrack>("engine.AudioTrack");
    Register<AudioTrackClip>("engine.AudioTrackClip");
    Register<ControlTrack>("engine.ControlTrack");
    Register<ControlClip>("engine.ControlClip");
    Register<Director>("engine.Director").Saved("asset_");
}

void Director::Install(World& world) {
    RegisterSequencerTypes();
    playingOnes().clear();
    world.OnPhase(Phase::Sequencer, "cut-scenes", Advance);
}

// ---- starting, pausing and stopping

void Director::SetAsset(Strong<CutScene> asset) {
    Stop();
    asset_ = std::move(asset);
    // These bindings are keyed by the old asset's tracks; the ones in `bindings` go by track name
    // and stay.
    bound_.clear();
}

void Director::SetTime(double seconds) {
    if (std::isfinite(seconds)) time_ = seconds;
}

// Doesn't reset time_ for a new play, so a SetTime beforehand picks the starting point. While a
// play exists this only resumes it, except that one held at its end starts over from 0.
void Director::Play() {
    if (graph_ && endMode == DirectorEnd::Hold && !evaluating_ && time_ >= duration()) Stop();
    if (graph_) return Resume();
    if (ending_) return void(replays_ = true);  // starts again once the current play has ended completely
    if (!asset_ || leaving_) return;
    if (!activeAndEnabled()) return LogWarning("a cut-scene can't play: {} is inactive", Describe());
    // The local pointer keeps the graph alive if a callback during Build calls Stop, which lets go
    // of graph_.
    auto graph = graph_ = std::make_shared<CutSceneGraph>(*this, asset_);
    if (!Contains(playingOnes(), Ref<Director>(this))) playingOnes().push_back(this);
    looped_ = false;
    graph->Build();
    if (!graph->over()) graph->SetRunning(!paused_);
}

void Director::Pause() {
    if (!isPlaying()) return;
    paused_ = true;
    FollowPause();
}

void Director::Resume() {
    paused_ = false;
    FollowPause();
}

// Notifies the clips if the cut-scene was paused or resumed. Does nothing while a frame is being evaluated, but is
// called again after it.
void Director::FollowPause() {
    if (const auto graph = evaluating_ ? nullptr : graph_) graph->SetRunning(!paused_);
}

void Director::Stop() {
    time_ = 0;
    paused_ = replays_ = false;
    // graph_ is emptied before End runs any callbacks, so a nested Stop returns early and a nested
    // Play only sets replays_. A nested Stop after that Play clears the request again.
    const auto graph = std::exchange(graph_, nullptr);
    if (!graph) return;
    const Ref<Director> self = this;
    ending_ = true;
    graph->End();
    if (!self) return;
    ending_ = false;
    if (std::exchange(replays_, false)) Play();
}

void Director::OnEnable() {
    leaving_ = false;
    if (playOnAwake) Play();
}

void Director::OnDisable() {
    leaving_ = true;  // prevents callbacks of the ending clips from starting the cut-scene again
    Stop();
}

void Director::OnDestroy() {
    OnDisable();  // OnDisable isn't called for a director that has played without ever being enabled
}

// ---- advancing the cut-scene in each frame

void Director::Advance() {
    // Loops over a copy, since a step may start other directors and so extend the list. Stopped
    // and destroyed ones are removed after the loop.
    for (const Ref<Director>& each : std::vector(playingOnes())) {
        if (!each) continue;
        try {
            if (each->clock != DirectorClock::Manual)
                each->Step(each->clock == DirectorClock::Game ? Time::delta() : Time::unscaledDelta());
        } catch (const std::exception& e) {
            LogException(e, each ? each->Describe() : "a cut-scene");
        }
    }
    std::erase_if(playingOnes(), [](const Ref<Director>& each) { return !each || !each->graph_; });
}

void Director::Step(double seconds) {
    if (!isPlaying()) return;
    if (!asset_) return Stop();  // the cut-scene was unloaded
    // The graph's first evaluation takes no step, so the opening moment is shown as it is.
    const double step = graph_->evaluated_ ? seconds : 0;
    time_ += step;
    Run(step, true);
}

void Director::Evaluate() {
    // Shows the current time without advancing it. As `played` is false, Run neither stops nor
    // loops at the end.
    if (graph_) Run(0, false);
}

void Director::Run(double step, bool played) {
    if (evaluating_) return;
    const Ref<Director> self = this;
    const std::shared_ptr<CutSceneGraph> graph = graph_;
    const double length = duration(), past = time_ - length;
    const bool atEnd = past >= 0;
    // An overshoot is cut back to the exact length, so the last moment is evaluated before the end
    // is handled.
    if (atEnd) time_ = length;
    const double now = time_;
    evaluating_ = true;
    graph->Evaluate(now, {.step = step, .played = played, .looped = std::exchange(looped_, false)},
                    atEnd && endMode == DirectorEnd::Hold);
    // Callbacks in Evaluate and in FollowPause can destroy the director, so each call is followed
    // by this check before members are used again.
    if (!self) return;
    evaluating_ = false;
    FollowPause();
    if (!self) return;
    // A clip may have set the time back, or paused at the end.
    if (graph->over() || !atEnd || !played || paused_ || time_ < length || endMode == DirectorEnd::Hold) return;
    if (endMode == DirectorEnd::Stop) return Stop();
    // The overshoot carries over into the next round: with length 10, reaching 10.3 evaluates 10
    // and goes on from 0.3. The test for 0 keeps fmod from returning NaN.
    time_ = length > 0 ? std::fmod(past, length) : 0;
    looped_ = true;
}

// ---- bindings and variables

Object* Director::GetBinding(const CutSceneTrack& track) const {
    // An entry made by SetBinding wins over the data, even if it holds no object.
    if (auto found = bound_.find(track.instanceId()); found != bound_.end()) return ObjectIn(found->second);
    if (bindings.empty() || !asset_) return nullptr;
    std::vector<const TrackBinding*> named;
    for (const TrackBinding& binding : bindings)
        if (binding.track == track.name()) named.push_back(&binding);
    if (named.size() < 2) return named.empty() ? nullptr : named[0]->object.get();
    // Tracks of the same name use the bindings of that name in order.
    size_t before = 0;
    // Muted tracks count too, so muting one doesn't shift the bindings of the others. With two
    // bindings for three tracks called "Door", the third track shares the second binding.
    for (CutSceneTrack* each : asset_->outputs()) {
        if (each == &track) break;
        before += each->name() == track.name();
    }
    return named[std::min(before, named.size() - 1)]->object.get();
}

void Director::SetBinding(const CutSceneTrack& track, const Variant& object) {
    bound_[track.instanceId()] = object;
}

Object* Director::GetReferenceValue(const std::string& name) const {
    auto found = references.find(name);
    return found == references.end() ? nullptr : found->second.get();
}

void Director::SetReferenceValue(const std::string& name, Object* object) {
    references[name] = object;
}

CutSceneVariables* Director::variables() const {
    return sceneObject().GetComponentInParent<CutSceneVariables>(true);
}

const Variant* Director::FindVariable(const std::string& name) const {
    CutSceneVariables* keeper = name.empty() ? nullptr : variables();
    return keeper ? keeper->FindVariable(name) : nullptr;
}

// Binds the track to its variable whenever that changes. CutSceneVariables never forgets a listener, so each track is
// registered only once.
void Director::FollowVariable(CutSceneTrack& track) {
    CutSceneVariables* keeper = track.bindingVariable.empty() ? nullptr : variables();
    if (!keeper) return;
    const auto place = std::tuple(Ref<CutSceneVariables>(keeper).identity(), track.instanceId(), track.bindingVariable);
    if (followed_.insert(place).second) {
        // Holds the track by Ref and tests it, as the listener may outlast the track.
        auto changed = [this, track = Ref<CutSceneTrack>(&track)](const Variant& value) {
            if (track) SetBinding(*track, value);
        };
        const Delegate<void(const Variant&)>::Token token{uint64_t(instanceId()), uint64_t(track.instanceId())};
        keeper->WatchVariable(track.bindingVariable, Delegate<void(const Variant&)>(std::move(changed), token, *this));
    }
    // Needed on each play: SetAsset clears bound_ but not followed_, so a track that is already
    // registered could otherwise stay unbound until its variable changes.
    if (const Variant* value = keeper->FindVariable(track.bindingVariable)) SetBinding(track, *value);
}

}  // namespace engine
