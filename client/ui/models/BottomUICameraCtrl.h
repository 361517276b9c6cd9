// Keeps the canvases of names and of flying numbers, which come as its neighbours, before the interface's lowest
// camera.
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

// Turns about the upright axis, so that it faces a point on the ground.
class CSGUI3DLockToXZ : public Component {
public:
    Vec3 lockDir;
    void Update() override;
    BOOST_DESCRIBE_CLASS(CSGUI3DLockToXZ, (Component), (lockDir), (), ())
};

}  // namespace client
