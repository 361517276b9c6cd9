// Effects that a map keeps around the camera, a scene's settings for the main camera, and colliders that the camera
// can't enter.
#pragma once

#include "client/common/components/TransformSync.h"
#include "client/render/quality/IT4MSceneLoadedListener.h"
#include "engine/render/Camera.h"
#include "engine/ui/immediate/ImmediateDrawer.h"

namespace client {

class R4OCameraEffect : public ImmediateDrawer {
public:
    bool disableOnGUI = false;
    // Displays an error for the map's author if the object's local position, rotation or scale isn't neutral.
    void OnGUI() override;
    BOOST_DESCRIBE_CLASS(R4OCameraEffect, (ImmediateDrawer), (disableOnGUI), (), ())
};

class R4OCameraEffectRoot : public TransformSync {
    BOOST_DESCRIBE_CLASS(R4OCameraEffectRoot, (TransformSync), (), (), ())
};

class R4OCameraSettings : public Component {
public:
    Ref<Camera> sourceCamera;
    float farClipPlane = 300, fieldOfView = 30;
    void CopyFromSourceCamera();
    void Start() override;
    BOOST_DESCRIBE_CLASS(R4OCameraSettings, (Component),
                         (sourceCamera, farClipPlane, fieldOfView, CopyFromSourceCamera), (), ())
};

class R4OCameraAvoidColliderRoot : public Component, public IT4MSceneLoadedListener, public IT4MSceneExportListener {
public:
    bool m_On = true;
    int loadOrder() const override { return 0; }
    bool isOn() const override { return m_On; }
    void OnAfterSceneLoaded(bool) override {}
    void OnAfterSceneExport() override;  // removes the renderers; only the colliders are exported
    BOOST_DESCRIBE_CLASS(R4OCameraAvoidColliderRoot, (Component), (m_On, OnAfterSceneExport), (), ())
};

}  // namespace client
