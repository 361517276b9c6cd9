// A cut-scene as an asset: what happens when, on which track. A Director plays it.
//
//     {"engine.CutScene": {"duration": 12, "tracks": [
//         {"AnimationTrack": {"name": "Train", "clips": [
//             {"displayName": "ride", "start": 1, "duration": 8, "easeIn": 0.5,
//              "asset": {"AnimationTrackClip": {"clip": "ride"}}}]}},
//         {"CutSceneTrack": {"name": "Lights", "muted": true, "tracks": []}}]}}
//
// A game adds its own kinds: a behaviour, the clip with its settings, and the track that blends them.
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
// Tracks and clips of unknown classes are logged once and left out. Changes to this data apply to later plays; a
// cut-scene that is playing keeps the data from which it was built.
#pragma once

#include "engine/core/Asset.h"
#include "engine/math/Curve.h"
#include "engine/sequencer/ClipBehaviour.h"

namespace engine {

class CutSceneGraph;

// What a clip plays.
class ClipAsset : public Asset {
public:
    // Returns a new behaviour for every play, or null if the clip only marks a stretch of time.
    virtual std::shared_ptr<ClipBehaviour> CreateBehaviour(CutSceneGraph& graph) { return nullptr; }

    BOOST_DESCRIBE_CLASS(ClipAsset, (Asset), (), (), ())
};

// The usual kind of clip: its behaviour starts as a copy of `template_`.
template <class Behaviour>
class ClipOf : public ClipAsset {
public:
    Behaviour template_;  // called "template" in data files

    std::shared_ptr<ClipBehaviour> CreateBehaviour(CutSceneGraph&) override {
        return std::make_shared<Behaviour>(template_);
    }

    BOOST_DESCRIBE_CLASS(ClipOf, (ClipAsset), (template_), (), ())
};

struct CutSceneClip {
    std::string displayName;
    double start = 0, duration = 0;
    double easeIn = 0, easeOut = 0;  // seconds; where clips of one track overlap, they fade into each other instead
    // seconds of the clip's content that are skipped at its start, and the factor for its speed
    double clipIn = 0, speed = 1;
    // whether the clip's first or last moment stays in effect outside of the clip, up to the neighbouring clip
    bool holdBefore = false, holdAfter = false;
    AnimationCurve easeInCurve, easeOutCurve;  // stored, but not used yet: all fades are linear
    Strong<ClipAsset> asset;

    double end() const { return start + duration; }
    double ToLocalTime(double time) const { return clipIn + (time - start) * speed; }
};
BOOST_DESCRIBE_STRUCT(CutSceneClip, (),
                      (displayName, start, duration, easeIn, easeOut, clipIn, speed, holdBefore, holdAfter, easeInCurve,
                       easeOutCurve, asset))

// A track of a cut-scene. This base class only groups other tracks, or holds clips that need no mixer.
class CutSceneTrack : public Asset {
public:
    bool muted = false;           // also mutes all tracks below
    std::string bindingVariable;  // the track is bound to the value of this variable, also when that changes
    std::vector<CutSceneClip> clips;
    std::vector<Strong<CutSceneTrack>> tracks;

    // Returns a new mixer for the track's clips; null means a plain mixer. Called by Director::Play before the
    // behaviours of the clips are created, so it may still change the clips.
    virtual std::shared_ptr<ClipBehaviour> CreateTrackMixer(CutSceneGraph& graph, SceneObject& owner, int inputCount) {
        return nullptr;
    }
    // Returns whether the tracks below this one are played as tracks of their own.
    virtual bool playsSubTracks() const { return true; }

    BOOST_DESCRIBE_CLASS(CutSceneTrack, (Asset), (muted, bindingVariable, clips, tracks), (), ())
};

class CutScene : public Asset {
public:
    double duration = 0;  // in seconds; 0: up to the end of the last clip
    std::vector<Strong<CutSceneTrack>> tracks;

    double length() const;
    // Returns all tracks, including muted ones. Each is followed by the tracks below it.
    std::vector<CutSceneTrack*> outputs() const;
    // Returns the tracks that are played. Leaves out muted tracks with all below them, and the tracks below a parent
    // whose `playsSubTracks` is false.
    std::vector<CutSceneTrack*> played() const;

    BOOST_DESCRIBE_CLASS(CutScene, (Asset), (duration, tracks), (), ())
};

}  // namespace engine
