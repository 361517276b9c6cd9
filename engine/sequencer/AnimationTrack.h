// Plays animation clips on the bound object. They animate its transform and the transforms below it, fields of
// components, and whether objects are active. Clips blend by their weights, on top of what an animator did in the same
// frame; between clips, everything stays where it is. Animation events are sent to the components of the bound object.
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
    // Tracks below this one are meant for parts of the body. For now they are stored, but not played.
    bool playsSubTracks() const override { return false; }
    BOOST_DESCRIBE_CLASS(AnimationTrack, (CutSceneTrack), (), (), ())
};

}  // namespace engine
