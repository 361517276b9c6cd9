// Draws the depth of the scenery near a fog plane, so that the fog's shader can blend with objects that stand in it. A
// second camera follows the source camera and only sees the selected objects.
#pragma once

#include "client/render/quality/IT4MSceneLoadedListener.h"
#include "client/render/shader/GlobalShaderValues.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"

namespace client {

class DepthCamera : public Component {
public:
    float m_DepthTextureSizeDownScale = 2;
    std::string m_RenderLayerName;  // the selected objects are moved to this layer while the camera draws
    float m_LayerCullDistances = 100;
    Ref<Camera> m_SourceCamera;  // the camera that the map's author used; the one that the player sees replaces it

    void IntializeRenderGameObjects(const std::vector<Ref<SceneObject>>& gameObjects) { objects_ = gameObjects; }
    int rendererCount() const { return int(objects_.size()); }
    RenderTexture* texture() const { return m_RenderTexture.get(); }

    void Start() override;
    void OnEnable() override;
    void OnDisable() override;
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(DepthCamera, (Component),
                         (m_DepthTextureSizeDownScale, m_RenderLayerName, m_LayerCullDistances, m_SourceCamera), (), ())

private:
    void OnPreCull(Camera& camera);
    void OnPostRender(Camera& camera);

    Strong<RenderTexture> m_RenderTexture;
    std::vector<Ref<SceneObject>> objects_;
    // the objects that are on the camera's layer while it draws, with their original layers
    std::vector<std::pair<Ref<SceneObject>, int>> moved_;
    GlobalShaderValues values_;
};

// Selects the objects near the fog plane, whose depth the DepthCamera below this object draws.
class HeightFogMeshCloudSettings : public Component, public IT4MSceneComponent, public IT4MSceneExportListener {
public:
    std::vector<Ref<SceneObject>> m_RenderingGameObjects;
    Ref<SceneObject> m_Plane;
    float m_RenderDepthRadius = 300, m_RenderDepthOffset = 1;

    int loadOrder() const override { return 0; }
    void IntializeRenderGameObjects();
    // half the length of the plane's longer side, in metres; -1 if there is no plane or it has no renderer
    float planeRadius() const;
    void OnAfterSceneExport() override { IntializeRenderGameObjects(); }
    void Start() override { IntializeRenderGameObjects(); }

    BOOST_DESCRIBE_CLASS(HeightFogMeshCloudSettings, (Component),
                         (m_RenderingGameObjects, m_Plane, m_RenderDepthRadius, m_RenderDepthOffset,
                          IntializeRenderGameObjects),
                         (), ())
};

// A simpler alternative to DepthCamera: draws the depth of all objects on some layers and publishes it as the global
// texture "_CameraDepthTexture".
class DepthCameraDrawRenderer : public Component {
public:
    int m_CullingMask = -1, m_DepthScale = 4;
    RenderTexture* texture() const { return m_RenderTexture.get(); }
    void Start() override;
    void Update() override;
    void OnDisable() override { values_.Release(); }
    BOOST_DESCRIBE_CLASS(DepthCameraDrawRenderer, (Component), (m_CullingMask, m_DepthScale), (), ())

private:
    Strong<RenderTexture> m_RenderTexture;
    GlobalShaderValues values_;
};

}  // namespace client
