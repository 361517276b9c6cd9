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
    // if set, the clip shows a new instance of this template, and `sourceGameObject` only serves as the instance's
    // parent
    Strong<Template> prefabGameObject;
    // the variable that holds the parent of the template's instance; only used if there is no source object
    std::string parentVariable;
    bool updateParticle = true,
         updateDirector = true;  // both are stored, but not used: effects and other cut-scenes run by themselves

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
