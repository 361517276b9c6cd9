// One play of a cut-scene: the behaviours that were created for it, which are called in order until it ends. The
// director creates one for every play; tracks and clips get it while they are built.
//
// In each frame, the clips that are entered are notified first. Then, track by track, BeforeFrame and EachFrame are
// called for each clip, and at last for the track's mixer.
#pragma once

#include "engine/sequencer/ClipSpan.h"

namespace engine {

class CutSceneGraph {
public:
    CutSceneGraph(Director& director, Strong<CutScene> asset);

    Director* director() const { return director_.get(); }
    CutScene* asset() const { return asset_.get(); }
    // True once the cut-scene has ended and no behaviour is called any more.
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
        bool inside = false;   // true from OnEnter to OnLeave
        bool running = false;  // true from OnGraphStart to OnGraphStop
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
    // calls a function of the part's behaviour; returns false once the cut-scene has ended
    bool Call(Part& part, Hook hook, const char* what);

    Ref<Director> director_;
    Strong<CutScene> asset_;
    std::deque<TrackPlay> tracks_;
    std::vector<Part*> made_;  // in the order of creation
    bool built_ = false, evaluated_ = false, running_ = false, over_ = false;
};

}  // namespace engine
