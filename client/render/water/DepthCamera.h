// The depth of the scenery near a cloud of fog, by which its shader lets what stands in it show: a second camera goes
// with the view and sees only the chosen things.
#pragma once

#include "client/render/quality/IT4MSceneLoadedListener.h"
#include "client/render/shader/GlobalShaderValues.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"

namespace client {

class DepthCamera : public Component {
public:
    float m_DepthTextureSizeDownScale = 2;
    std::string m_RenderLayerName;  // on which they are while it draws
    float m_LayerCullDistances = 100;
    Ref<Camera> m_SourceCamera;  // the map's, when none is set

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
    std::vector<std::pair<Ref<SceneObject>, int>> moved_;  // with the layers they came from
    GlobalShaderValues values_;
};

// Chooses what stands near the plane of the fog.
class HeightFogMeshCloudSettings : public Component, public IT4MSceneComponent, public IT4MSceneExportListener {
public:
    std::vector<Ref<SceneObject>> m_RenderingGameObjects;
    Ref<SceneObject> m_Plane;
    float m_RenderDepthRadius = 300, m_RenderDepthOffset = 1;

    int loadOrder() const override { return 0; }
    void IntializeRenderGameObjects();
    float planeRadius() const;  // -1 without a plane that is drawn
    void OnAfterSceneExport() override { IntializeRenderGameObjects(); }
    void Start() override { IntializeRenderGameObjects(); }

    BOOST_DESCRIBE_CLASS(HeightFogMeshCloudSettings, (Component),
                         (m_RenderingGameObjects, m_Plane, m_RenderDepthRadius, m_RenderDepthOffset,
                          IntializeRenderGameObjects),
                         (), ())
};

// The plain way: all that its camera sees on some layers, as "_CameraDepthTexture" for everybody.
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
