// Assigns the interface's lowest camera to the canvases of overhead displays and floating texts, which appear as
// siblings of this object.
#pragma once

#include "client/Common.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"

namespace client {

class BottomUICameraCtrl : public Component {
public:
    Ref<Camera> uicamera;

    void Update() override;

    BOOST_DESCRIBE_CLASS(BottomUICameraCtrl, (Component), (uicamera), (), ())

private:
    void Bind(Ref<Canvas>& canvas, const char* name, const char* bundleName);

    Ref<Canvas> hudNameCanvas, hudTipCanvas;
};

// Turns about the vertical axis to face a point on the ground.
class CSGUI3DLockToXZ : public Component {
public:
    Vec3 lockDir;
    void Update() override;
    BOOST_DESCRIBE_CLASS(CSGUI3DLockToXZ, (Component), (lockDir), (), ())
};

}  // namespace client
