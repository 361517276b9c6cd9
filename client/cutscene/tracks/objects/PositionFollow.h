// Lets the bound transform follow other transforms, even if they move. The clips' ease-in and ease-out blend between
// them; if the weights add up to less than 1, its own previous pose has the remaining weight.
//
//     {"PositionFollowTrack": {"name": "Eye", "clips": [
//         {"duration": 3, "easeIn": 1, "asset": {"PositionFollowClip": {"target": {"name": "boss/head"}}}}]}}
#pragma once

#include "client/Common.h"
#include "engine/sequencer/CutSceneGraph.h"
#include "engine/sequencer/Director.h"

namespace client {

class PositionFollowBehaviour : public ClipBehaviour {
public:
    Ref<Transform> target;
    BOOST_DESCRIBE_CLASS(PositionFollowBehaviour, (ClipBehaviour), (), (), ())
};

class PositionFollowClip : public ClipAsset {
public:
    ExposedReference<Transform> target;
    std::shared_ptr<ClipBehaviour> CreateBehaviour(CutSceneGraph& graph) override;
    BOOST_DESCRIBE_CLASS(PositionFollowClip, (ClipAsset), (target), (), ())
};

class PositionFollowTrack : public CutSceneTrack {
public:
    std::shared_ptr<ClipBehaviour> CreateTrackMixer(CutSceneGraph& graph, SceneObject& owner, int inputCount) override;
    BOOST_DESCRIBE_CLASS(PositionFollowTrack, (CutSceneTrack), (), (), ())
};

}  // namespace client
