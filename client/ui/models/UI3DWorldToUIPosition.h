// Keeps an element of the interface over an object in a scene:
//
//     label.nodePathName = "HelmetPoint";       // names of objects that have a UI3DWorldToUIAnchor
//     label.cameraPathName = "StageCamera";
#pragma once

#include "client/Common.h"
#include "engine/core/SavedEvent.h"
#include "engine/render/Camera.h"
#include "engine/ui/RectTransform.h"

namespace client {

MARKER(UI3DWorldToUIAnchor)

// Where anchors are searched: in all scenes, or on the stage of the character previews.
enum class RootType { eScene = 0, eUIActorScene = 1 };
BOOST_DESCRIBE_ENUM(RootType, eScene, eUIActorScene)

class UI3DWorldToUIPosition : public Component {
public:
    std::string nodePathName, cameraPathName;
    RootType rootType = RootType::eScene;
    Ref<Transform> target3DNode;
    Ref<Camera> target3DCamera;
    Ref<RectTransform> targetUINode;  // the element that is moved; defaults to this object
    Ref<Camera> targetUICamera;       // defaults to the canvas's camera
    // if not -1: index of the interface's camera that is used instead of `targetUICamera`
    int uiCameraIndex = -1;
    bool resetZPositionToZero = false;
    bool snapOnce = true;
    SavedEvent m_OnFirstSnap;  // invoked when the element is placed for the first time after each activation

    static inline Ref<SceneObject> uiActorScene;  // the stage of the character previews; null while there is none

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
