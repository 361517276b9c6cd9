// Blends the scene's fog with that of the clips. At the end of the cut-scene, the clips' level states decide which fog
// remains; Revert restores the scene's own.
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
