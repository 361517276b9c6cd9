// A track that is bound to a component and can pass that component to its clips.
#pragma once

#include "client/Common.h"
#include "engine/sequencer/CutSceneGraph.h"
#include "engine/sequencer/Director.h"

namespace client {

class ComponentCommonClip : public ClipAsset {
public:
    Ref<Component> trackBinding;
    BOOST_DESCRIBE_CLASS(ComponentCommonClip, (ClipAsset), (), (), ())
};

class ComponentTrack : public CutSceneTrack {
public:
    bool getBindingValueOnCreate = false;  // passes the component to the clips when the cut-scene is built

    std::shared_ptr<ClipBehaviour> CreateTrackMixer(CutSceneGraph& graph, SceneObject&, int) override {
        auto* bound = dynamic_cast<Component*>(graph.director()->GetBinding(*this));
        for (const CutSceneClip& each : clips)
            if (auto* clip = dynamic_cast<ComponentCommonClip*>(each.asset.get()); clip && getBindingValueOnCreate)
                clip->trackBinding = bound;
        return nullptr;
    }
    BOOST_DESCRIBE_CLASS(ComponentTrack, (CutSceneTrack), (getBindingValueOnCreate), (), ())
};

}  // namespace client
