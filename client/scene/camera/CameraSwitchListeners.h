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

// Whether the camera may turn behind the hero by itself, as long as this component is on.
class CinemachineSetLockRecenteringState : public Component {
public:
    bool m_lockRecentering = true;
    void OnEnable() override;
    void OnDisable() override { lock_.End(); }
    BOOST_DESCRIBE_CLASS(CinemachineSetLockRecenteringState, (Component), (m_lockRecentering), (), ())

private:
    Claim<bool> lock_;
};

}  // namespace client
