// A cut-scene as content: what happens when, on which track. A director plays it.
//
//     {"engine.CutScene": {"duration": 12, "tracks": [
//         {"AnimationTrack": {"name": "Train", "clips": [
//             {"displayName": "ride", "start": 1, "duration": 8, "easeIn": 0.5,
//              "asset": {"AnimationTrackClip": {"clip": "ride"}}}]}},
//         {"CutSceneTrack": {"name": "Lights", "muted": true, "tracks": []}}]}}
//
// A game adds its own kinds: a behaviour, the clip that carries its settings, the track that blends them.
//
//     struct FogClip : ClipOf<FogBehaviour> { BOOST_DESCRIBE_CLASS(FogClip, (ClipOf<FogBehaviour>), (), (), ()) };
//     struct FogTrack : CutSceneTrack {
//         std::shared_ptr<ClipBehaviour> CreateTrackMixer(CutSceneGraph&, SceneObject&, int) override {
//             return std::make_shared<FogMixer>();
//         }
//         BOOST_DESCRIBE_CLASS(FogTrack, (CutSceneTrack), (), (), ())
//     };
//     Register<FogClip>("Game.FogClip");   Register<FogTrack>("Game.FogTrack");
//
// Tracks and clips of unknown kinds are logged once and left out. What is written to any of this while the game runs
// stays for later plays; one that plays already keeps what it was built from.
#pragma once

#include "engine/core/Asset.h"
#include "engine/math/Curve.h"
#include "engine/sequencer/ClipBehaviour.h"

namespace engine {

class CutSceneGraph;

// What a clip plays.
class ClipAsset : public Asset {
public:
    // A new one for every play; none: the clip only marks a stretch of time.
    virtual std::shared_ptr<ClipBehaviour> CreateBehaviour(CutSceneGraph& graph) { return nullptr; }

    BOOST_DESCRIBE_CLASS(ClipAsset, (Asset), (), (), ())
};

// The usual kind: its behaviour begins as a copy of the template.
template <class Behaviour>
class ClipOf : public ClipAsset {
public:
    Behaviour template_;  // "template" in files

    std::shared_ptr<ClipBehaviour> CreateBehaviour(CutSceneGraph&) override {
        return std::make_shared<Behaviour>(template_);
    }

    BOOST_DESCRIBE_CLASS(ClipOf, (ClipAsset), (template_), (), ())
};

struct CutSceneClip {
    std::string displayName;
    double start = 0, duration = 0;
    double easeIn = 0, easeOut = 0;  // seconds; where clips of one track overlap, they fade into each other instead
    double clipIn = 0, speed = 1;    // the clip's own time at its start, and how fast it runs
    bool holdBefore = false, holdAfter = false;  // up to the neighbouring clip, or without end
    AnimationCurve easeInCurve, easeOutCurve;    // kept for later: every ramp is straight
    Strong<ClipAsset> asset;

    double end() const { return start + duration; }
    double ToLocalTime(double time) const { return clipIn + (time - start) * speed; }
};
BOOST_DESCRIBE_STRUCT(CutSceneClip, (),
                      (displayName, start, duration, easeIn, easeOut, clipIn, speed, holdBefore, holdAfter, easeInCurve,
                       easeOutCurve, asset))

// By itself it only keeps other tracks together, or clips that need no mixer.
class CutSceneTrack : public Asset {
public:
    bool muted = false;           // with all below it
    std::string bindingVariable;  // whose value it is bound to, now and whenever that changes
    std::vector<CutSceneClip> clips;
    std::vector<Strong<CutSceneTrack>> tracks;

    // Inside the play call, before the behaviours of its clips are made: it may still change those. None: a plain
    // mixer.
    virtual std::shared_ptr<ClipBehaviour> CreateTrackMixer(CutSceneGraph& graph, SceneObject& owner, int inputCount) {
        return nullptr;
    }
    // False where the tracks below mean something else than tracks of their own.
    virtual bool playsSubTracks() const { return true; }

    BOOST_DESCRIBE_CLASS(CutSceneTrack, (Asset), (muted, bindingVariable, clips, tracks), (), ())
};

class CutScene : public Asset {
public:
    double duration = 0;  // seconds; 0: up to the end of the last clip
    std::vector<Strong<CutSceneTrack>> tracks;

    double length() const;
    // All tracks with those below them, in their order, muted ones too.
    std::vector<CutSceneTrack*> outputs() const;
    // Those that a play is built from.
    std::vector<CutSceneTrack*> played() const;

    BOOST_DESCRIBE_CLASS(CutScene, (Asset), (duration, tracks), (), ())
};

}  // namespace engine
