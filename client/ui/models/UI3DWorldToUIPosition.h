// Keeps an element of the interface over a thing that stands in a scene:
//
//     label.nodePathName = "HelmetPoint";       // objects that carry a UI3DWorldToUIAnchor, by name
//     label.cameraPathName = "StageCamera";
#pragma once

#include "client/Common.h"
#include "engine/core/SavedEvent.h"
#include "engine/render/Camera.h"
#include "engine/ui/RectTransform.h"

namespace client {

MARKER(UI3DWorldToUIAnchor)

// Where anchors are looked for: in all scenes, or on the stage of the windows' models.
enum class RootType { eScene = 0, eUIActorScene = 1 };
BOOST_DESCRIBE_ENUM(RootType, eScene, eUIActorScene)

class UI3DWorldToUIPosition : public Component {
public:
    std::string nodePathName, cameraPathName;
    RootType rootType = RootType::eScene;
    Ref<Transform> target3DNode;
    Ref<Camera> target3DCamera;
    Ref<RectTransform> targetUINode;  // itself
    Ref<Camera> targetUICamera;       // that of its canvas
    int uiCameraIndex = -1;           // or one of the interface's
    bool resetZPositionToZero = false;
    bool snapOnce = true;
    SavedEvent m_OnFirstSnap;  // since it was switched on

    static inline Ref<SceneObject> uiActorScene;  // the stage, while there is one

    void Awake() override;
    void OnEnable() override { m_ShouldUpdate = m_FirstSnap = true; }
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(UI3DWorldToUIPosition, (Component),
                         (nodePathName, cameraPathName, rootType, target3DNode, target3DCamera, targetUINode,
                          targetUICamera, uiCameraIndex, resetZPositionToZero, snapOnce, m_OnFirstSnap),
                         (), ())

private:
    void FindTargets();
    std::optional<Vec3> PlaceOnCanvas() const;

    bool m_ShouldUpdate = true, m_FirstSnap = true;
};

}  // namespace client
