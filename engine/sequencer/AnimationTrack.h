// Moves the bound object by animation clips: its transform and those below, their fields, what is active. Clips blend
// by their weights, on top of what an animator did in the same frame; between clips everything stays where it is. The
// events of the animation go to the components of the bound object.
#pragma once

#include "engine/animation/AnimationClip.h"
#include "engine/sequencer/CutScene.h"

namespace engine {

class AnimationTrackClip : public ClipAsset {
public:
    Strong<AnimationClip> clip;
    std::shared_ptr<ClipBehaviour> CreateBehaviour(CutSceneGraph& graph) override;
    BOOST_DESCRIBE_CLASS(AnimationTrackClip, (ClipAsset), (clip), (), ())
};

class AnimationTrack : public CutSceneTrack {
public:
    std::shared_ptr<ClipBehaviour> CreateTrackMixer(CutSceneGraph& graph, SceneObject& owner, int inputCount) override;
    // They are to take over parts of the body; for now they only keep their data.
    bool playsSubTracks() const override { return false; }
    BOOST_DESCRIBE_CLASS(AnimationTrack, (CutSceneTrack), (), (), ())
};

}  // namespace engine
