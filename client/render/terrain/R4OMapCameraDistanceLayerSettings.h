// A map's cull distances. They apply while this component exists.
#pragma once

#include "client/render/quality/IT4MSceneLoadedListener.h"
#include "client/render/terrain/R4OMapCameraDistanceLayerProfile.h"
#include "engine/core/SceneObject.h"

namespace client {

class R4OMapCameraDistanceLayerSettings : public Component, public IT4MSceneComponent {
public:
    Strong<R4OMapCameraDistanceLayerProfile> m_CameraDistanceLayerProfile;
    std::string settingName;  // a name for these settings; if empty, the name of the active scene
    // Only used by the tools that prepare a map.
    bool disableCameraDistanceLayerEditorInPreview = false;
    std::array<float, 32> defaultLayerDistance{};
    std::vector<Ref<SceneObject>> m_TargetRoots;
    int m_SkipLayerMask = 0;

    // Returns the profile. If none is set, creates one with default values.
    R4OMapCameraDistanceLayerProfile& cameraDistanceLayerProfile();
    int loadOrder() const override { return 2000; }
    bool isOn() const override { return enabled(); }
    void Start() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(R4OMapCameraDistanceLayerSettings, (Component),
                         (m_CameraDistanceLayerProfile, settingName, disableCameraDistanceLayerEditorInPreview,
                          defaultLayerDistance, m_TargetRoots, m_SkipLayerMask),
                         (), ())
};

}  // namespace client
