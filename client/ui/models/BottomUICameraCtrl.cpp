#include "client/ui/models/BottomUICameraCtrl.h"

#include "client/common/TransformUtil.h"

namespace client {

void BottomUICameraCtrl::Update() {
    Bind(hudNameCanvas, "HUDHPNameCanvas(Clone)", "preload/hud/hudhpnamecanvas.ab(Clone)");
    Bind(hudTipCanvas, "HUDFlowCanvas(Clone)", "preload/hud/hudflowcanvas.ab(Clone)");
}

void BottomUICameraCtrl::Bind(Ref<Canvas>& canvas, const char* name, const char* bundleName) {
    if (!canvas) {
        const Transform* parent = transform().parent();
        const Transform* found = parent ? parent->Find(name) : nullptr;
        // Find can't be used here: the name is that of a bundle, and Find would take its slashes for a path.
        if (!found && parent)
            for (const Transform* child : parent->children())
                if (!found && child->name() == bundleName) found = child;
        canvas = found ? found->GetComponent<Canvas>() : nullptr;
        if (!canvas) return;
        canvas->SetKind(CanvasKind::Camera);
        canvas->SetCamera(uicamera.get());
    }
    const Camera* camera = canvas->camera();
    if (camera == uicamera.get()) return;
    if (!camera || camera->sceneObject().tag() == "UI_Camera") canvas->SetCamera(uicamera.get());
}

void CSGUI3DLockToXZ::Update() {
    const Vec3 place = transform().position();
    const Vec3 way{lockDir.x - place.x, -place.y, lockDir.z - place.z};
    transform().SetLocalRotation(Quat::Euler({0, way.length() > 0.00001f ? TransformUtil::Axis2Angle(way) : 0, 0}));
}

}  // namespace client
