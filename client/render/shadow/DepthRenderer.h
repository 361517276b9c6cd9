// A shadow map for staged scenes. A camera in the place of the light draws the depth of the scene into a texture, and
// the receivers' shaders compare against it. Texture, matrix, softness and strength are passed to them as global shader
// values, by property blocks or by materials.
#pragma once

#include "client/render/shader/GlobalShaderValues.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"

namespace client {

class DepthRenderer : public Component {
public:
    struct DelaySetRendererListItem {
        Ref<SceneObject> gameObject;
        float delay = 1;
        BOOST_DESCRIBE_CLASS(DelaySetRendererListItem, (), (gameObject, delay), (), ())
    };
    Ref<Camera> m_DepthCamera;  // if not set, the camera on the same object
    Strong<Shader> m_ReplacementShader;
    int m_RenderTextureSize = 256, m_RenderTextureDepth = 16;  // size in pixels, depth bits
    std::string m_ReplacementShaderName = "Render Depth", m_ReplacementShaderTag = "RenderType";
    bool m_GlobalMode = false, m_UseMaterialPropertyBlock = true;
    // true: extends the receivers' own property blocks instead of replacing them
    bool m_IsMaterialPropertyBlockAnimated = false;
    Ref<SceneObject> m_DetectGameObjectRoot;  // all renderers below it receive the shadow
    bool m_AutoDetectRoot = false;            // search for the renderers in every frame
    float m_ShadowBlurOffset = 0.00025f, m_ShadowIntensity = 0.3f;
    // the renderers of these objects become the shadow's receivers, `delay` seconds after the objects appear
    std::vector<DelaySetRendererListItem> m_RendererListGameObject;
    // size and range of the depth camera until the delays in m_RendererListGameObject have passed
    float m_MaxOrthographicSize = 20, m_MaxFarClipPlane = 50;

    void SetRendererList(std::vector<Ref<Renderer>> renderers);
    // searches for the renderers below m_DetectGameObjectRoot now; from then on, m_AutoDetectRoot has no effect
    void RefreshRenders();
    void MaxResizeCamera();
    void RestoreResizeCamera();
    RenderTexture* texture() const { return m_RenderTexture.get(); }

    void Awake() override;
    void Start() override;
    void OnEnable() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(DepthRenderer, (Component),
                         (m_DepthCamera, m_ReplacementShader, m_RenderTextureSize, m_RenderTextureDepth,
                          m_ReplacementShaderName, m_ReplacementShaderTag, m_GlobalMode, m_UseMaterialPropertyBlock,
                          m_IsMaterialPropertyBlockAnimated, m_DetectGameObjectRoot, m_AutoDetectRoot,
                          m_ShadowBlurOffset, m_ShadowIntensity, m_RendererListGameObject, m_MaxOrthographicSize,
                          m_MaxFarClipPlane),
                         (), ())

private:
    void OnPostRender(Camera& camera);
    void FindReceivers();
    void Fill(PropertySheet& sheet, const Matrix4& matrix) const;
    void ForEachReceiver(const std::function<void(PropertySheet&)>& change) const;
    void TakeShadowsAway() const;

    Strong<RenderTexture> m_RenderTexture;
    std::vector<Ref<Renderer>> m_RenderList;
    float m_OrthographicSize = 20, m_FarClipPlane = 50;  // the camera's original settings
    bool m_HasDetectRoot = false;
    GlobalShaderValues values_;
};

// Makes an object's renderers the receivers of the shadow, `delay` seconds after the object is enabled.
class DepthRendererRenderListSetter : public Component {
public:
    float delay = 1;
    void SetOwner(DepthRenderer& owner) { m_DepthRenderer = &owner; }
    void OnEnable() override;
    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(DepthRendererRenderListSetter, (Component), (delay), (), ())

private:
    Sequence Announce();
    Ref<DepthRenderer> m_DepthRenderer;
};

}  // namespace client
