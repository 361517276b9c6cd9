// Sits on a stage's template. Configures the camera, light and look-at node of the preview set while the stage is
// shown.
//
//     "UIActorStageSettings": {"enableUIActorSceneLight": false, "childTransformArray": ["Moon", "Lanterns"]}
#pragma once

#include "client/Common.h"
#include "engine/core/Claimed.h"
#include "engine/core/SceneObject.h"

namespace client {

class UIActorStageSettings : public Component {
public:
    bool enableUIActorSceneCamera = true;  // set to false in Start() if the stage has its own camera
    bool controlUIActorSceneLight = true, enableUIActorSceneLight = true;
    Ref<Transform> fLookAnimatorLookAtNode;             // the target that heads look at; null: unchanged
    std::vector<Ref<SceneObject>> childTransformArray;  // objects that scripts switch on and off by index

    void Apply();
    void SetChildActive(int index, bool isActive);
    void SetChildAnimatorEnable(int index, bool isActive);

    void Start() override;
    void OnEnable() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(UIActorStageSettings, (Component),
                         (enableUIActorSceneCamera, controlUIActorSceneLight, enableUIActorSceneLight,
                          fLookAnimatorLookAtNode, childTransformArray, Apply, SetChildActive, SetChildAnimatorEnable),
                         (), ())

private:
    void TakeOver();
    bool m_HasStarted = false;
    Claim<bool> cameraOff_;
};

// Marks objects for the authors of stages. The client doesn't read it.
MARKER(UIActorSceneConfigBriskBehaviour)

}  // namespace client
