// Components that are notified when another virtual camera becomes active. They are listed in the map camera's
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

// Makes the player's input turn the orbit of the active camera.
class SwitchCinemachinePOVProcessor : public Component, public SwitchVirtualCameraInterface {
public:
    void OnSwitchVirtualCameraAction(VirtualCamera* activeCamera, VirtualCamera* mActiveCameraPreviousFrame) override;
    BOOST_DESCRIBE_CLASS(SwitchCinemachinePOVProcessor, (Component), (), (), ())
};

// Moves an object in front of the camera so that its size on the screen stays the same with the new field of view.
class CaculateAwakeEffectNodeDistanceProcessor : public KeepHeightAdjustDistanceWithFOV,
                                                 public SwitchVirtualCameraInterface {
public:
    void OnSwitchVirtualCameraAction(VirtualCamera* activeCamera, VirtualCamera* mActiveCameraPreviousFrame) override;
    BOOST_DESCRIBE_CLASS(CaculateAwakeEffectNodeDistanceProcessor, (KeepHeightAdjustDistanceWithFOV), (), (), ())
};

// Allows or forbids automatic recentring behind the local player while this component is enabled.
class CinemachineSetLockRecenteringState : public Component {
public:
    bool m_lockRecentering = true;
    void OnEnable() override;
    void Start() override { OnEnable(); }  // the scene may have created the map's camera after this component
    void OnDisable() override { lock_.End(); }
    BOOST_DESCRIBE_CLASS(CinemachineSetLockRecenteringState, (Component), (m_lockRecentering), (), ())

private:
    Claim<bool> lock_;
};

}  // namespace client
