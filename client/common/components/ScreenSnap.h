// Moves an object of the world to the screen position of a UI element.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"

namespace client {

class ScreenSnap : public Component {
public:
    Ref<Canvas> screenSnapCanvas;
    std::vector<Ref<Transform>> screenSnapAnchorGroup;
    Ref<Transform> screenSnapTarget;
    float screenSnapWorldDistance = 0;  // distance of the moved object from the camera
    Ref<Camera> targetCamera;
    bool isKeepZ = false;
    float keepZ = 0;
    Ref<SceneObject> screenSnapContain;

    void SetSnapInfo(int anchorIndex, float distance);
    void SetSnapInfo(int anchorIndex, float distance, Transform* target);
    void SetSnapInfo(Transform& anchorTransform, float distance, Transform* target);
    Vec3 CaculateSnapPosition() const;
    void Snap() { screenSnapTarget->SetPosition(CaculateSnapPosition()); }

    BOOST_DESCRIBE_CLASS(ScreenSnap, (Component),
                         (screenSnapCanvas, screenSnapAnchorGroup, screenSnapTarget, screenSnapWorldDistance,
                          targetCamera, isKeepZ, keepZ, screenSnapContain, Snap),
                         (), ())

private:
    Vec3 m_SnapScenePoint;
};

}  // namespace client
