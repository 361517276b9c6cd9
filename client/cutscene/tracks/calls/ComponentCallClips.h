// Clips that call components: either an operation by name, or a list of calls that was set up by designers.
//
//     {"ReflectionComponentTrack": {"name": "Door", "clips": [{"duration": 0.3, "asset": {"ReflectionComponentClip":
//         {"template": {"componentName": "Door", "methodName": "Open", "parameters": ["90"]}}}}]}}
#pragma once

#include "client/cutscene/ReflectionUtility.h"
#include "engine/core/SavedEvent.h"
#include "engine/sequencer/CutScene.h"

namespace client {

class ReflectionMethodBaseBehaviour : public ClipBehaviour {
public:
    std::string methodName;
    std::vector<std::string> parameters;  // one for each parameter of the operation
    BOOST_DESCRIBE_CLASS(ReflectionMethodBaseBehaviour, (ClipBehaviour), (methodName, parameters), (), ())
};

class ReflectionMethodBehaviour : public ReflectionMethodBaseBehaviour {
public:
    std::string componentName;  // component to find on the bound object or below it; empty: the object's transform
    BOOST_DESCRIBE_CLASS(ReflectionMethodBehaviour, (ReflectionMethodBaseBehaviour), (componentName), (), ())
};

class ReflectionComponentBehaviour : public ReflectionMethodBehaviour {
public:
    void OnEnter(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    BOOST_DESCRIBE_CLASS(ReflectionComponentBehaviour, (ReflectionMethodBehaviour), (), (), ())
};

class KilnEventReceiver : public Component {
public:
    std::vector<SavedEvent> events;
    void InvokeWithIndex(int index);
    BOOST_DESCRIBE_CLASS(KilnEventReceiver, (Component), (events, InvokeWithIndex), (), ())
};

class KilnEventBehaviour : public ClipBehaviour {
public:
    int eventIndex = 0;
    void OnEnter(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    BOOST_DESCRIBE_CLASS(KilnEventBehaviour, (ClipBehaviour), (eventIndex), (), ())
};

// If the track has no binding, it uses the KilnEventReceiver on the cut-scene's own object, which is added if
// necessary.
class KilnEventTrack : public CutSceneTrack {
public:
    std::shared_ptr<ClipBehaviour> CreateTrackMixer(CutSceneGraph& graph, SceneObject& owner, int inputCount) override;
    BOOST_DESCRIBE_CLASS(KilnEventTrack, (CutSceneTrack), (), (), ())
};

void RegisterComponentCallClips();

}  // namespace client
