/*
 * Plays a cut-scene once, by creating behaviours for its tracks and clips and calling them frame
 * by frame. Director calls Build first, then SetRunning to start, pause or resume, Evaluate for
 * each frame, and End last. Behaviours are reached through Call, which tells whether the play
 * still goes on; a callback may stop the director, so building and evaluating break off once it
 * has. Clips hand their weights to the track's mixer through its inputs.
 */
#include "engine/sequencer/CutSceneGraph.h"

#include "engine/core/Log.h"
#include "engine/sequencer/Director.h"

namespace engine {

CutSceneGraph::CutSceneGraph(Director& director, Strong<CutScene> asset)
    : director_(&director), asset_(std::move(asset)) {}

// ---- building the behaviours from the cut-scene's data

void CutSceneGraph::Build() {
    std::vector<Strong<CutSceneTrack>> tracks;  // keeps the tracks alive, since the code called here may release them
    for (CutSceneTrack* track : asset_->played()) tracks.emplace_back(track);
    for (const Strong<CutSceneTrack>& track : tracks)
        if (!over_ && track) Build(*track);
    built_ = true;
}

// Returns the track's clips, except for those whose class was unknown when they were read.
static std::vector<CutSceneClip> KnownClips(const CutSceneTrack& track) {
    std::vector<CutSceneClip> clips = track.clips;
    std::erase_if(clips, [](const CutSceneClip& clip) { return !clip.asset; });
    return clips;
}

void CutSceneGraph::Build(CutSceneTrack& track) {
    // The parts live in deques, whose elements stay in place when more are appended, because made_
    // and the references here point at them.
    Part& mixer = tracks_.emplace_back().mixer;
    std::deque<Part>& clips = tracks_.back().clips;
    mixer.track = &track;
    mixer.node.director = director_;
    mixer.frame.weight = 1;
    try {
        director_->FollowVariable(track);
        mixer.behaviour = track.CreateTrackMixer(*this, director_->sceneObject(), int(KnownClips(track).size()));
    } catch (const std::exception& e) {
        LogException(e, fmt::format("building track \"{}\"", track.name()));
    }
    if (over_) return;
    // Joins made_ before OnCreate, so that End also reaches a part whose OnCreate stops the play.
    // A part whose creation already stops it gets neither OnCreate nor OnDestroy.
    made_.push_back(&mixer);
    if (!Call(mixer, &ClipBehaviour::OnCreate, "OnCreate")) return;

    // read again, since the track's code may have changed them
    const std::vector<CutSceneClip> records = KnownClips(track);
    const std::vector<ClipSpan> spans = ClipSpan::Of(records);
    for (size_t i = 0; i < records.size(); ++i) {
        Part& clip = clips.emplace_back();
        clip.track = &track;
        clip.clip = records[i];
        clip.span = spans[i];
        clip.node.director = director_;
        clip.node.time = clip.clip.clipIn;
        // This is a point in the clip's content, not a length: with clipIn 1, speed 2 and 3
        // seconds on the track it is 1 + 3 * 2 = 7.
        clip.node.duration = clip.clip.ToLocalTime(clip.clip.end());
        clip.frame.speed = float(clip.clip.speed);
        try {
            clip.behaviour = clip.clip.asset->CreateBehaviour(*this);
        } catch (const std::exception& e) {
            LogException(e, fmt::format("building clip \"{}\" of track \"{}\"", clip.clip.displayName, track.name()));
        }
        // Clips without a behaviour get an input too, because Evaluate finds the inputs by the
        // clip's index.
        mixer.node.inputs.push_back({0, clip.behaviour});
        if (over_) return;
        made_.push_back(&clip);
        if (!Call(clip, &ClipBehaviour::OnCreate, "OnCreate")) return;
    }
}

// ---- calling the behaviours

bool CutSceneGraph::Call(Part& part, Hook hook, const char* what) {
    // The copy keeps the behaviour alive until its function returns. The binding is looked up for
    // each call, so a new one counts from the next callback on.
    const std::shared_ptr<ClipBehaviour> behaviour = part.behaviour;
    if (!behaviour) return !over_;
    try {
        Object* bound = part.track && director_ ? director_->GetBinding(*part.track) : nullptr;
        (behaviour.get()->*hook)(part.node, part.frame, bound);
    } catch (const std::exception& e) {
        LogException(e, fmt::format("{} of clip \"{}\" on track \"{}\"", what, part.clip.displayName,
                                    part.track.held()->name()));
    }
    return !over_;
}

void CutSceneGraph::SetRunning(bool running) {
    if (!built_) return;
    running_ = running;
    // A callback may pause or resume the cut-scene again. That nested call notifies the behaviours that this loop has
    // already reached, and the loop ends.
    for (size_t i = 0; i < made_.size() && running_ == running && !over_; ++i) {
        if (std::exchange(made_[i]->running, running) == running) continue;
        running ? Call(*made_[i], &ClipBehaviour::OnGraphStart, "OnGraphStart")
                : Call(*made_[i], &ClipBehaviour::OnGraphStop, "OnGraphStop");
    }
}

// OnGraphStop has to come before over_ is set, since SetRunning's loop stops at over_. OnDestroy
// then runs in reverse order of creation, so a mixer goes after its clips.
void CutSceneGraph::End() {
    SetRunning(false);
    over_ = true;
    for (size_t i = made_.size(); i-- > 0;) Call(*made_[i], &ClipBehaviour::OnDestroy, "OnDestroy");
}

// ---- evaluating a frame of the cut-scene

void CutSceneGraph::Evaluate(double time, CutSceneFrame frame, bool atEnd) {
    const double length = director_->duration();
    frame.first = !std::exchange(evaluated_, true);
    // All clips are placed before the first callback, so they are judged by the same time even if
    // a callback moves the director's. A clip without holds that lies between two frames is never
    // entered: one at 1.00–1.02 is missed by frames at 0.99 and 1.03.
    for (TrackPlay& track : tracks_)
        for (Part& clip : track.clips) Place(clip, time, frame, atEnd);
    for (TrackPlay& track : tracks_)
        for (Part& clip : track.clips)
            if (clip.now.inside && !std::exchange(clip.inside, true) && !Call(clip, &ClipBehaviour::OnEnter, "OnEnter"))
                return;
    for (TrackPlay& track : tracks_) {
        for (size_t i = 0; i < track.clips.size(); ++i) {
            Part& clip = track.clips[i];
            if (clip.inside) RunClip(clip, time);
            if (over_) return;
            track.mixer.node.inputs[i].weight = clip.inside ? clip.frame.weight : 0;
        }
        track.mixer.node.time = time;
        track.mixer.node.duration = length;
        track.mixer.frame = frame;
        track.mixer.frame.weight = 1;
        if (!Call(track.mixer, &ClipBehaviour::BeforeFrame, "BeforeFrame")) return;
        if (!Call(track.mixer, &ClipBehaviour::EachFrame, "EachFrame")) return;
    }
}

void CutSceneGraph::Place(Part& clip, double time, const CutSceneFrame& frame, bool atEnd) {
    clip.now = clip.span.At(time, atEnd);
    clip.node.done = time >= clip.span.end();
    clip.node.held = clip.now.held;
    clip.node.time =
        clip.clip.ToLocalTime(std::clamp(time, clip.clip.start, std::max(clip.clip.start, clip.clip.end())));
    clip.frame = frame;
    clip.frame.speed = float(clip.clip.speed);
    clip.frame.weight = clip.now.inside ? clip.now.weight : clip.node.done ? clip.span.WeightAt(clip.span.end()) : 0;
}

void CutSceneGraph::RunClip(Part& clip, double time) {
    if (clip.now.inside && !Call(clip, &ClipBehaviour::BeforeFrame, "BeforeFrame")) return;
    // A clip that was passed gets a closing EachFrame with node.done set before it leaves. If the
    // time has jumped back to before the clip, it gets only OnLeave.
    if ((clip.now.inside || clip.node.done) && !Call(clip, &ClipBehaviour::EachFrame, "EachFrame")) return;
    if (clip.now.inside) return;
    // The call of EachFrame may have set the director's time back into the clip.
    const double next = director_->time();
    // If the time is unchanged, the empty Moment makes the clip leave. If the new time is inside
    // the clip, it stays entered, with no OnLeave now and no OnEnter in the next frame.
    const ClipSpan::Moment again = next != time ? clip.span.At(next, false) : ClipSpan::Moment();
    clip.inside = again.inside;
    clip.frame.weight = again.weight;
    if (!clip.inside) Call(clip, &ClipBehaviour::OnLeave, "OnLeave");
}

}  // namespace engine
