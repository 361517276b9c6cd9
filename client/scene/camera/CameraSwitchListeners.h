// Who wants to know when another virtual camera goes live. The map's camera lists them in
// `switchVirtualCameraProcessors`.
#pragma once

#include "client/common/components/MotionComponents.h"
#include "engine/render/rig/CameraRig.h"

namespace client {

class SwitchVirtualCameraInterface {
public:
    virtual void OnSwitchVirtualCameraAction(VirtualCamera* activeCamera,
                                             VirtualCamera* mActiveCameraPreviousFrame) = 0;

protected:
    ~SwitchVirtualCameraInterface() = default;
};

// The orbit that the player turns is that of the live camera.
class SwitchCinemachinePOVProcessor : public Component, public SwitchVirtualCameraInterface {
public:
    void OnSwitchVirtualCameraAction(VirtualCamera* activeCamera, VirtualCamera* mActiveCameraPreviousFrame) override;
    BOOST_DESCRIBE_CLASS(SwitchCinemachinePOVProcessor, (Component), (), (), ())
};

// What hangs before the camera keeps its size in the picture, whatever the new lens.
class CaculateAwakeEffectNodeDistanceProcessor : public KeepHeightAdjustDistanceWithFOV,
                                                 public SwitchVirtualCameraInterface {
public:
    void OnSwitchVirtualCameraAction(VirtualCamera* activeCamera, VirtualCamera* mActiveCameraPreviousFrame) override;
    BOOST_DESCRIBE_CLASS(CaculateAwakeEffectNodeDistanceProcessor, (KeepHeightAdjustDistanceWithFOV), (), (), ())
};

// Keeps the view from turning back by itself while it is on.
class CinemachineSetLockRecenteringState : public Component {
public:
    bool m_lockRecentering = true;
    void OnEnable() override;
    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(CinemachineSetLockRecenteringState, (Component), (m_lockRecentering), (), ())
};

}  // namespace client
