// Changes the speed of the game's time. To stop it completely, the director must use the clock `Unscaled`. The previous
// speed is restored when the cut-scene is paused or ends.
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
