// On a stage's template: what the stage needs of the set around it, as long as it is shown.
//
//     "UIActorStageSettings": {"enableUIActorSceneLight": false, "childTransformArray": ["Moon", "Lanterns"]}
#pragma once

#include "client/Common.h"
#include "engine/core/Claimed.h"
#include "engine/core/SceneObject.h"

namespace client {

class UIActorStageSettings : public Component {
public:
    bool enableUIActorSceneCamera = true;  // a stage with a camera of its own does without
    bool controlUIActorSceneLight = true, enableUIActorSceneLight = true;
    Ref<Transform> fLookAnimatorLookAtNode;             // where heads turn; none: as before
    std::vector<Ref<SceneObject>> childTransformArray;  // that scripts switch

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

// A mark for who prepares stages.
MARKER(UIActorSceneConfigBriskBehaviour)

}  // namespace client
