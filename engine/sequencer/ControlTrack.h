// Shows objects during its clips: an object of the scene, or an instance that is created for the cut-scene and
// destroyed with it. Afterwards an object of the scene is active or inactive as it was before.
#pragma once

#include "engine/content/Template.h"
#include "engine/sequencer/Director.h"

namespace engine {

class ControlClip : public ClipAsset {
public:
    // the variable that holds the object to show; `sourceGameObject` is only used if no such variable was ever set
    std::string sourceGameObjectVariable;
    ExposedReference<SceneObject> sourceGameObject;
    Strong<Template> prefabGameObject;  // if set, an instance of this template is shown instead, below the source
    std::string parentVariable;         // the parent of the instance if there is no source
    bool updateParticle = true,
         updateDirector = true;  // stored, but without effect: effects and other cut-scenes run by themselves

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
