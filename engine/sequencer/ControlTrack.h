// Shows objects for the length of its clips: one of the scene, or an instance made for the cut-scene and gone with it.
// Afterwards an object of the scene is on or off as it was before.
#pragma once

#include "engine/content/Template.h"
#include "engine/sequencer/Director.h"

namespace engine {

class ControlClip : public ClipAsset {
public:
    std::string sourceGameObjectVariable;  // tried first; when it holds nothing, neither does the clip
    ExposedReference<SceneObject> sourceGameObject;
    Strong<Template> prefabGameObject;  // an instance of it is shown instead, below the source
    std::string parentVariable;         // or below this, when there is no source
    bool updateParticle = true,
         updateDirector = true;  // kept for later: effects and other cut-scenes run by themselves

    std::shared_ptr<ClipBehaviour> CreateBehaviour(CutSceneGraph& graph) override;
    BOOST_DESCRIBE_CLASS(ControlClip, (ClipAsset),
                         (sourceGameObjectVariable, sourceGameObject, prefabGameObject, parentVariable, updateParticle,
                          updateDirector),
                         (), ())
};

class ControlTrack : public CutSceneTrack {
public:
    std::shared_ptr<ClipBehaviour> CreateTrackMixer(CutSceneGraph& graph, SceneObject& owner, int inputCount) override;
    BOOST_DESCRIBE_CLASS(ControlTrack, (CutSceneTrack), (), (), ())
};

}  // namespace engine
