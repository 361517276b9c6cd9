// Slows the game down, or speeds it up; a cut-scene that stops the time altogether needs the director's clock
// `Unscaled`. A pause or the end gives the old pace back.
#pragma once

#include "client/Common.h"
#include "engine/sequencer/CutScene.h"

namespace client {

class TimeScaleBehaviour : public ClipBehaviour {
public:
    float timeScale = 1;
    BOOST_DESCRIBE_CLASS(TimeScaleBehaviour, (ClipBehaviour), (timeScale), (), ())
};

class TimeScaleTrack : public CutSceneTrack {
public:
    std::shared_ptr<ClipBehaviour> CreateTrackMixer(CutSceneGraph& graph, SceneObject& owner, int inputCount) override;
    BOOST_DESCRIBE_CLASS(TimeScaleTrack, (CutSceneTrack), (), (), ())
};

}  // namespace client
