// One play of a cut-scene: the behaviours made for it, called in their order until it ends. The director makes one for
// every play; tracks and clips meet it while they build.
//
// A frame: who comes in hears of it; then, track by track, each clip before the frame and in it, and the mixer over
// them.
#pragma once

#include "engine/sequencer/ClipSpan.h"

namespace engine {

class CutSceneGraph {
public:
    CutSceneGraph(Director& director, Strong<CutScene> asset);

    Director* director() const { return director_.get(); }
    CutScene* asset() const { return asset_.get(); }
    // Nobody is called any more.
    bool over() const { return over_; }

private:
    friend class Director;
    using Hook = void (ClipBehaviour::*)(ClipNode&, const CutSceneFrame&, Object*);

    // A clip, or a track's mixer.
    struct Part {
        Strong<CutSceneTrack> track;
        std::shared_ptr<ClipBehaviour> behaviour;
        ClipNode node;
        CutSceneFrame frame;
        CutSceneClip clip;
        ClipSpan span;
        ClipSpan::Moment now;
        bool inside = false;   // until it was called for the last time
        bool running = false;  // heard of the start, and of no stop since
    };
    struct TrackPlay {
        Part mixer;
        std::deque<Part> clips;
    };

    void Build();
    void Build(CutSceneTrack& track);
    void SetRunning(bool running);
    void End();
    void Evaluate(double time, CutSceneFrame frame, bool atEnd);
    void Place(Part& clip, double time, const CutSceneFrame& frame, bool atEnd);
    void RunClip(Part& clip, double time);
    bool Call(Part& part, Hook hook, const char* what);  // false when the play is over

    Ref<Director> director_;
    Strong<CutScene> asset_;
    std::deque<TrackPlay> tracks_;
    std::vector<Part*> made_;  // in the order of making
    bool built_ = false, evaluated_ = false, running_ = false, over_ = false;
};

}  // namespace engine
