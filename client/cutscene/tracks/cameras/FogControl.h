// Blends the scene's fog with that of clips. When the cut-scene is over, each clip's level state decides about the fog:
// Revert leaves nothing of the cut-scene's.
//
//     {"FogControlTrack": {"name": "Fog", "clips": [{"duration": 6, "easeIn": 1, "easeOut": 1, "asset":
//         {"FogControlClip": {"template": {"fogProperties": {"isFog": true, "color": [0.5, 0.4, 0.6, 1],
//             "mode": "Linear", "start": 4, "end": 40}}}}}]}}
#pragma once

#include "client/cutscene/TimelineDefine.h"
#include "engine/render/RenderSettings.h"
#include "engine/sequencer/CutScene.h"

namespace client {

struct FogProperties {
    bool isFog = false;
    Color color{0, 0, 0, 0};
    FogMode mode = FogMode::Linear;
    float start = 0, end = 0, density = 0;
};
BOOST_DESCRIBE_STRUCT(FogProperties, (), (isFog, color, mode, start, end, density))

class FogControlBehaviour : public ClipBehaviour {
public:
    FogProperties fogProperties;
    LevelState levelState = LevelState::Revert;
    BOOST_DESCRIBE_CLASS(FogControlBehaviour, (ClipBehaviour), (fogProperties, levelState), (), ())
};

class FogControlTrack : public CutSceneTrack {
public:
    std::shared_ptr<ClipBehaviour> CreateTrackMixer(CutSceneGraph& graph, SceneObject& owner, int inputCount) override;
    BOOST_DESCRIBE_CLASS(FogControlTrack, (CutSceneTrack), (), (), ())
};

}  // namespace client
